namespace Assets.Scripts.Platform;

/// <summary>Hears the phone's own side, which calls these functions by their names.</summary>
public sealed class PlatformReceiver : Component
{
    public void MsgReceiver(string text) => CrossPlatformAPI.MsgReceiver(text);

    /// <summary>That side is ready; the text is what it knows of the device.</summary>
    public void SDKInitReceiver(string text)
    {
        Log.Info(nameof(SDKInitReceiver));
        Preferences.SetString(nameof(SDKInitReceiver), text);
        CrossPlatformAPI.FireSKDInit();
    }

    public void HandlerInHost(string text) => HandlerNativeMsgInHost.MsgEntry(text);

    protected override void OnStarted() => SceneManager.KeepAcrossScenes(SceneObject);
}

/*
 * Forwards the game's calls to static functions of the phone's own side, found once in the
 * constructor. Some calls have a Java function of their own; the others share one function that
 * takes a name and an argument. Messages from that side come in through MsgReceiver, which keeps a
 * changed login key before passing the text on. Storage isn't overridden, so it stays with the
 * Preferences of PlatformBase.
 */
namespace Assets.Scripts.Platform;

/// <summary>
/// Turns the game's calls into those of the phone's own side. A phone's program makes one before the first scene, as
/// <see cref="CrossPlatformAPI.platformPlugins"/>. Without that side every call does nothing.
/// </summary>
public sealed class PlatformAndroid : PlatformBase
{
    private const string NamedCall = "callFunWithArg";

    /// <summary>
    /// Stays null when the search in the constructor fails; the null-conditional calls below then
    /// do nothing.
    /// </summary>
    private readonly IJavaHostBridge? _java;

    /// <param name="findBridge">May fail: then the phone has no such side.</param>
    public PlatformAndroid(Func<IJavaHostBridge> findBridge)
    {
        try
        {
            _java = findBridge();
        }
        catch (Exception error)
        {
            Log.Error("JavaHostBridge error" + error.Message);
        }
    }

    public bool JavaIsNull() => _java == null;

    public override void RestartApp() => _java?.CallStatic("restartApplication");

    public override void InstallApp(string path) => _java?.CallStatic("installApp", path);

    public override void SaveJpg(string fileName, string path) => _java?.CallStatic("saveJpg", fileName, path);

    public override void Vibrate(float duration, float amplitude) => _java?.CallStatic("vibrate", duration, amplitude);

    public override void Download(string url) => _java?.CallStatic("download", url);

    public override void ChannelLogin()
    {
        Log.Info("PlatformAndroid ChannelLogin");
        _java?.CallStatic("channelLogin");
    }

    public override void PayItem(string argument)
    {
        Log.Info("PlatformAndroid PayItem");
        _java?.CallStatic(NamedCall, "UpPay", argument);
    }

    public void ShowAd(string argument) => _java?.CallStatic(NamedCall, "ShowAd", argument);

    public override long GetFreeSpace()
    {
        try
        {
            // Only a boxed long counts: no bridge, no answer or a number of another type, such as
            // a boxed int, all end as long.MaxValue.
            return _java?.CallStatic("getFreeSpace") as long? ?? long.MaxValue;
        }
        catch (Exception error)
        {
            Log.Error("PlatformAndroid:GetFreeSpace " + error.Message);
            return long.MaxValue;
        }
    }

    /// <summary>
    /// The base isn't called, so its ready-made desktop answers, such as the reward for an advert,
    /// don't occur here. "ChannelLogin" has its own Java function and drops the argument; unknown
    /// names, QuerySKDInit among them, go to the shared function as they are.
    /// </summary>
    public override void CallFunWithArg(string name, string argument)
    {
        switch (name)
        {
            case "ChannelLogin":
                ChannelLogin();
                break;
            case "ShowAd":
                ShowAd(argument);
                break;
            case "UpPay":
                PayItem(argument);
                break;
            default:
                _java?.CallStatic(NamedCall, name, argument);
                break;
        }
        Log.Info("CallFunWithArg:" + name);
    }

    /// <summary>Only the name is logged: logins arrive this way.</summary>
    public override void MsgReceiver(string text)
    {
        // An empty or unreadable text skips this block but is still passed on below.
        if (text.Length > 0 && Json.Read<MsgParam>(text, "MsgReceiver Error") is { } message)
        {
            Log.Info("MsgReceiver:" + message.fName);
            // Stored before the message goes on, so a receiver that reads the key finds the new
            // one. The base encrypts it on the way to disk.
            if (message.fName == "ReceiverChangeAccount")
                StorageSetStringSync(AutoLoginKey, message.fArg);
        }
        base.MsgReceiver(text);
    }
}

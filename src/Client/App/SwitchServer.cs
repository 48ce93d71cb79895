namespace ClientOnly.App;

/// <summary>Carries the wish for another server over the restart to the scripts, which make it and read it.</summary>
public sealed class SwitchServer : Component
{
    public static SwitchServer? Instance { get; private set; }

    /// <summary>The scripts' own.</summary>
    public string Data { get; set; } = "";

    public static void Switch(string data)
    {
        GameGlobalSetting.SwitchServerWorldId = data;
        UIFramework.Instance?.RestartGame();
        Restart.BackToLoginScene();
    }

    public static new void Destroy()
    {
        Instance?.SceneObject.Destroy();
        Instance = null;
    }

    protected override void OnCreated()
    {
        Instance = this;
        SceneManager.KeepAcrossScenes(SceneObject);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this)
            Instance = null;
    }
}

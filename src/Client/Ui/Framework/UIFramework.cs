/// <summary>The root of the interface in the game scene.</summary>
public sealed class UIFramework : Component
{
    public enum UIFrameworkState
    {
        Runtime = 1,
        Close = 2,
    }

    public static UIFramework? Instance { get; private set; }

    public UIFrameworkState State { get; private set; } = UIFrameworkState.Close;

    /// <summary>Once, before the facade and the scripts exist.</summary>
    public void Init()
    {
        GameGlobalSetting.UICamera = SceneObject.FindWithTag("UICamera")?.GetComponent<Camera>();
        GameGlobalSetting.MainCamera = Camera.Main;
        GameGlobalSetting.UIRoot = Transform.Find("UI/Root");
        State = UIFrameworkState.Runtime;
    }

    public void RestartGame()
    {
        if (State != UIFrameworkState.Runtime)
            return;
        Log.Info("UIFramework RestartGame");
        State = UIFrameworkState.Close;
    }

    protected override void OnCreated()
    {
        Instance = this;
        if (Transform.Find("UI")?.SceneObject.GetComponent<Canvas>() is { } canvas)
            canvas.Camera = SceneObject.FindWithTag("UICamera")?.GetComponent<Camera>();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this)
            Instance = null;
    }
}

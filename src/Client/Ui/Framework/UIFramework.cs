using ClientOnly.UI;

/// <summary>The root of the interface in the game scene.</summary>
public sealed class UIFramework : Component
{
    public enum UIFrameworkState
    {
        Runtime = 1,
        Close = 2,
    }

    public static UIFramework? Instance { get; private set; }

    /// <summary>Opens and closes the panels.</summary>
    public static UIFormComponent? UI { get; set; }

    public static UISubjoinComponent? UISubjoin { get; set; }

    public static AssetBridgeComponent? AssetBridge { get; set; }

    public static LocalizationComponent? Localization { get; set; }

    public UIFrameworkState State { get; private set; } = UIFrameworkState.Close;

    /// <summary>Once, before the facade and the scripts exist.</summary>
    public void Init()
    {
        GameGlobalSetting.UICamera = SceneObject.FindWithTag("UICamera")?.GetComponent<Camera>();
        GameGlobalSetting.MainCamera = Camera.Main;
        GameGlobalSetting.UIRoot = Transform.Find("UI/Root");
        UiEventTrigger.OpenAllEventTrigger = true;
        UI = SceneObject.GetOrAddComponent<UIFormComponent>();
        Localization = new();
        AssetBridge = SceneObject.GetOrAddComponent<AssetBridgeComponent>();
        UISubjoin = SceneObject.GetOrAddComponent<UISubjoinComponent>();
        State = UIFrameworkState.Runtime;
    }

    public void RestartGame()
    {
        if (State != UIFrameworkState.Runtime)
            return;
        Log.Info("UIFramework RestartGame");
        State = UIFrameworkState.Close;
        UI?.Shutdown();
        (UI, Localization, AssetBridge, UISubjoin) = (null, null, null, null);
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

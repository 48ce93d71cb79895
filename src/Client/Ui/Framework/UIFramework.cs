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

    public static LocalizationComponent? Localization { get; set; }

    public static AssetBridgeComponent? AssetBridge { get; set; }

    public static UISubjoinComponent? UISubjoin { get; set; }

    public static ScreenComponent? Screen { get; set; }

    /// <summary>Messages between the scripts and simulated battles.</summary>
    public static FightSimulationComponent? FSC { get; set; }

    public UIFrameworkState State { get; private set; } = UIFrameworkState.Close;

    /// <summary>Once, before the facade and the scripts exist.</summary>
    public void Init()
    {
        GameGlobalSetting.UICamera = SceneObject.FindWithTag("UICamera")?.GetComponent<Camera>();
        GameGlobalSetting.MainCamera = Camera.Main;
        GameGlobalSetting.UIRoot = Transform.Find("UI/Root");
        UiEventTrigger.OpenAllEventTrigger = true;
        InitBuiltinComponents();
        State = UIFrameworkState.Runtime;
    }

    /// <summary>Lets go of everything that the interface has loaded.</summary>
    public void Clear()
    {
        if (State != UIFrameworkState.Runtime)
            return;
        AssetBridge?.Shutdown();
        Localization?.Shutdown();
        UISubjoin?.Shutdown();
        ReferencePool.ClearAll();
    }

    public void QuitGame()
    {
        if (Close(nameof(QuitGame)))
            Platform.Window.Close();
    }

    public void RestartGame() => Close(nameof(RestartGame));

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

    private void InitBuiltinComponents()
    {
        UI = SceneObject.GetOrAddComponent<UIFormComponent>();
        Localization = new();
        AssetBridge = SceneObject.GetOrAddComponent<AssetBridgeComponent>();
        AssetBridge.LoadLocalizationFile(AssetBridge.GetLocalization("Language"));
        UISubjoin = SceneObject.GetOrAddComponent<UISubjoinComponent>();
        Screen = SceneObject.GetOrAddComponent<ScreenComponent>();
        FSC = SceneObject.GetOrAddComponent<FightSimulationComponent>();
    }

    private bool Close(string reason)
    {
        if (State != UIFrameworkState.Runtime)
            return false;
        Log.Info("UIFramework " + reason);
        Clear();
        State = UIFrameworkState.Close;
        UI?.Shutdown();
        (UI, AssetBridge, Localization, UISubjoin) = (null, null, null, null);
        return true;
    }
}

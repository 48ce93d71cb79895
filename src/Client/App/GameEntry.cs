using System.Globalization;
using System.Net.NetworkInformation;
using ClientOnly.View;
using Ombrel.Kernal;

namespace ClientOnly.App;

/// <summary>
/// Lives in the game scene. It starts the game step by step behind a bar, asks what to do when a step fails, drives the
/// facade once a drawn frame, and takes everything down when the scene ends.
/// </summary>
public sealed class GameEntry : Component
{
    public const int MaxStep = 7;

    private const string Loading = "/UIFramework/UI/Root/Loading/";

    /// <summary>How long the scripts may take for their first panel.</summary>
    private const float LongestWaitForPanel = 1f;

    private int _step = 2;
    private bool _isInitFrameworkDone;
    private bool _isPause;
    private GameFacade? _gameFacade;
    private LaunchGameProgressView? _launchGameProgressView;
    private MessageBox? _messageBox;

    /// <summary>The game runs: everything is loaded, and the bar is gone.</summary>
    public bool IsReady => _isInitFrameworkDone;

    /// <summary>Ends the start-up; the scripts call it when they show something.</summary>
    public void FirstUIPanelWasShown()
    {
        if (!_isInitFrameworkDone)
            InitFrameworkDone();
    }

    /// <summary>The window went out of sight, or came back.</summary>
    public void OnApplicationPause(bool paused)
    {
        if (!_isInitFrameworkDone || paused == _isPause)
            return;
        _isPause = paused;
        HostLuaBridge.ApplicationPause(paused);
    }

    protected override void OnCreated()
    {
        PlatformBase.FallbackMsgReceiver = HostLuaBridge.MsgReceiver;
        Config.FPS = Config.FPS; // tells the screen
        _launchGameProgressView = SceneObject.Find(Loading + "LaunchGameProgress")?.GetComponent<LaunchGameProgressView>();
        _messageBox = SceneObject.Find(Loading + "MessageBox")?.GetComponent<MessageBox>();
    }

    protected override void OnStarted() => LoadTables();

    protected override void OnFrame()
    {
        OnApplicationPause(Platform.Window.Minimized);
        if (_isInitFrameworkDone)
            _gameFacade!.Update(Clock.DeltaTime);
    }

    protected override void OnDestroyed()
    {
        Log.Info("GameEntry:OnDestroy");
        MicroClient.Instance.Stop();
        if (!_isInitFrameworkDone)
        {
            LuaEngine.Destroy();
            DropFacade();
            return;
        }
        UIFramework.Instance?.RestartGame();
        HostLuaBridge.ExitGame();
        Tweens.KillAll(); // the scripts hear of it
        LuaEngine.Destroy();
        DesignDataLoader.Destroy();
        AssetsFactory.Destroy();
        DropFacade();
        AudioComponent.Clear();
        _isInitFrameworkDone = false;
        Log.Info("GameEntry:OnDestroy done");
    }

    private void LoadTables()
    {
        ShowProgress();
        DesignDataLoader.Source = LanguageTables.Read;
        DesignDataLoader.Init(isFailed => Next(() => LoadDefaultAssets(isFailed)));
    }

    private void LoadDefaultAssets(bool isLastStepFailed)
    {
        if (isLastStepFailed)
        {
            HintRetry(LoadTables);
            return;
        }
        try
        {
            Properties.ReadDefinitions();
            Advance();
            DesignDataLoader.ReadRevision();
            MiscConfig.Load();
        }
        catch (Exception error)
        {
            Log.Error("GameEntry:LoadDefaultAssets " + error.Message);
            HintRetry(LoadTables);
            return;
        }
        AssetsFactory.Instance.LoadDefaultAssetsAsync(isFailed => Next(() => StartHost(isFailed)));
    }

    private void StartHost(bool isLastStepFailed)
    {
        if (isLastStepFailed)
        {
            HintRetry(() => LoadDefaultAssets(false));
            return;
        }
        Advance();
        Config.MiscTransform = SceneObject.Find("/Misc")?.Transform;
        try
        {
            UIFramework.Instance!.Init();
            MNetwork.RemoteCatalogUrl = GlobalConfig.RemoteCatalogUrl;
            _gameFacade = new(new GamePresentation(), MediatorManager.Create);
            Next(StartLuaEngine);
        }
        catch (Exception error)
        {
            Log.Error("GameEntry:StartHost " + error);
            DropFacade();
            HintRetry(() => StartHost(false));
        }
    }

    private void StartLuaEngine()
    {
        Advance();
        LuaEngine.Instance.Launch(isFailed => Next(() => WaitFirstUIPanel(isFailed)));
    }

    private void WaitFirstUIPanel(bool isLastStepFailed)
    {
        if (_isInitFrameworkDone)
            return;
        if (isLastStepFailed)
        {
            HintRetry(StartLuaEngine);
            return;
        }
        Advance();
        CallLater(LongestWaitForPanel, FirstUIPanelWasShown);
    }

    private void InitFrameworkDone()
    {
        Advance();
        DesktopBootstrap.Accept();
        _isInitFrameworkDone = true;
        _messageBox?.SceneObject.DestroyNow();
        _launchGameProgressView?.SceneObject.Destroy(0.1f);
        _launchGameProgressView = null;
        _messageBox = null;
    }

    /// <summary>In a later frame, so that the bar is seen moving.</summary>
    private void Next(Action step) => CallLater(0.01f, step);

    /// <summary>Goes on counting when steps are repeated; the bar stays full then.</summary>
    private void Advance()
    {
        _step++;
        ShowProgress();
    }

    private void ShowProgress() => _launchGameProgressView?.UpdateProgress(_step, MaxStep);

    private void HintRetry(Action retry)
    {
        // Plain files need no network, so its absence explains nothing.
        string question = BuildConfig.AssetBundleMode && !NetworkInterface.GetIsNetworkAvailable()
            ? VersionCheckerText.TipsNet
            : string.Format(CultureInfo.InvariantCulture, VersionCheckerText.TipsLaunchFail, _step, MaxStep);
        _messageBox!.ShowTips(question, VersionCheckerText.Retry, retry, VersionCheckerText.No, Platform.Window.Close);
    }

    /// <summary>Also one that failed while it was made.</summary>
    private void DropFacade()
    {
        InputManager.Destroy(); // it steps by the scheduler
        HostLuaBridge.Facade?.Dispose();
        _gameFacade = null;
    }
}

using System.Numerics;
using CSCommon.Loading;
using CSCommon.Map;
using Ombrel.Kernal;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.Map;

/// <summary>Loads the scene of a battle's map, together with what the other views need, and tells how far it is.</summary>
public sealed class MapMediator : Mediator
{
    private const int Complete = 100;
    private const float PartOfPercentage = 33.33f;
    private const float TileMapHeight = -20f;
    private const float WidgetHeight = -18f;

    private MapManager _manager = null!;
    private CameraMediator _cameraMediator = null!;
    private LoadingProxy _loadingProxy = null!;
    private SandTableProxy _sandTableProxy = null!;
    private StageProxy _stageProxy = null!;
    private GroupsMediator _groupsMediator = null!;
    private MapData? _mapData;
    private SceneLoading? _sceneLoader;
    private Scene? _scene;
    private string _sceneFile = "";
    private int _preloadTotal, _preloaded;
    private float _bundleProgress;
    private bool _loadSceneDone;
    private readonly FPSProtection _fpsProtection = new();
    private NightCityMask? _nightCityMask;

    /// <summary>Counts the maps: what was asked for one doesn't count for the next.</summary>
    private int _entry;

    public MapMediator(GameFacade facade, Transform[] layers) : base(facade, layers)
    {
        // After everybody else, who now say what they need, or let go of it.
        AddEventListener(MEventType.EnterScene, EnterScene, -100);
        AddEventListener(MEventType.ExitScene, ExitScene, -200);
        AddEventListener(MEventType.RemoveNightCityMask, args => HideNightCityMask(), 0);
    }

    public MapData? Current => _manager.Current;
    public bool IsLoadSceneDone => _loadSceneDone;

    public override void Start()
    {
        _manager = RetrieveProxy<MapProxy>().Manager;
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        _loadingProxy = RetrieveProxy<LoadingProxy>();
        _sandTableProxy = RetrieveProxy<SandTableProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _groupsMediator = RetrieveMediator<GroupsMediator>()!;
    }

    /// <summary>The battle begins when this is there too.</summary>
    public void PreloadAssets(string assetPath, Action<object?> callback, bool isLocalized = true)
    {
        int entry = _entry;
        _preloadTotal++;
        AssetsFactory.Instance.LoadAssetAsync(assetPath, loaded =>
        {
            if (entry != _entry)
            {
                // The battle that wanted it has been left.
                AssetsFactory.Instance.UnloadAsset(assetPath);
                return;
            }
            _preloaded++;
            try
            {
                callback(loaded);
            }
            finally
            {
                UpdateLoadingProgress(); // the last one begins the battle, which needs what was loaded
            }
        }, isLocalized);
    }

    /// <summary>Only cities at night are dark.</summary>
    public void ShowNightCityMask()
    {
        HideNightCityMask();
        if (_stageProxy.Mode.StageStyle is { IsNightCity: true })
            _nightCityMask = new(_groupsMediator, Layers[1]);
    }

    public void HideNightCityMask()
    {
        _nightCityMask?.Destroy();
        _nightCityMask = null;
    }

    private void EnterScene(MEventArgs args)
    {
        _mapData = args.GetData<MapData>();
        ShowNightCityMask();
        Performance.AutoQualitySettings = false;
        _bundleProgress = 0.5f;
        UpdateLoadingProgress();
        int entry = _entry;
        AssetsFactory.Instance.LoadSceneAsync(_mapData.ScenePath, bundle =>
        {
            if (entry == _entry)
                BundleLoaded();
        });
    }

    private void BundleLoaded()
    {
        _bundleProgress = 1f;
        _sceneLoader = SceneManager.Load(_mapData!.SceneName + "/" + _mapData.SceneName, beside: true);
        Scheduler.NeverPause.RepeatCall(0f, PollScene);
        UpdateLoadingProgress(); // last, for the scripts may leave upon it
    }

    private void PollScene(float elapsed)
    {
        if (_sceneLoader is not { } loader)
            return;
        if (loader.IsDone)
            Scheduler.NeverPause.CancelCallback(PollScene);
        UpdateLoadingProgress();
    }

    private void UpdateLoadingProgress()
    {
        float preloads = _preloadTotal == 0 ? 1f : (float)_preloaded / _preloadTotal;
        float sum = (_sceneLoader is { IsDone: true } ? 1f : _sceneLoader?.Progress ?? 0f) + preloads + _bundleProgress;
        int percentage = sum >= 3f ? Complete : (int)(sum * PartOfPercentage);
        if (percentage == Complete)
            LoadSceneDone();
        _loadingProxy.UpdateLoadingProgress(percentage);
    }

    private void LoadSceneDone()
    {
        if (_loadSceneDone)
            return;
        _loadSceneDone = true;
        _sceneFile = _mapData!.ScenePath;
        _scene = _sceneLoader!.Scene;
        if (_scene != null)
            SceneManager.SetActive(_scene);
        _cameraMediator.MainCamera!.SceneObject.SetActive(true);
        if (!_sandTableProxy.IsEnabled)
        {
            Place("/TileMap", TileMapHeight);
            Place("/Widget", WidgetHeight);
        }
        _cameraMediator.UpdateRenderQuality(Config.QualityLevel);
        DispatchEvent(MEventType.LoadSceneDone, _mapData);
        _fpsProtection.EnterScene();
        Scheduler.NeverPause.RepeatCall(0f, WatchFrameRate);
    }

    private void WatchFrameRate(float deltaTime) => _fpsProtection.Update(deltaTime, LogicFrame.SkipView || LogicFrame.DontRender);

    private static void Place(string path, float height)
    {
        if (SceneObject.Find(path) is { } layer)
            layer.Transform.LocalPosition = new Vector3(0f, height, 0f);
    }

    // The player has left before the battle was there.
    private void StopLoading()
    {
        if (_mapData == null)
            return;
        AssetsFactory.Instance.UnloadAsset(_mapData.ScenePath);
        _sceneLoader?.Cancel();
        _scene = _sceneLoader?.Scene;
    }

    private void ExitScene(MEventArgs args)
    {
        _entry++;
        if (!_loadSceneDone)
            StopLoading();
        _loadSceneDone = false;
        _preloadTotal = _preloaded = 0;
        _sceneLoader = null;
        _mapData = null;
        Scheduler.NeverPause.CancelCallback(PollScene);
        HideNightCityMask();
        // Whoever put it there: what stands on the battlefield goes with the battle.
        for (int i = Layers[0].ChildCount - 1; i >= 0; i--)
            Layers[0].Child(i).SceneObject.DestroyNow();
        if (args.Data == null)
            return;
        Scheduler.NeverPause.CancelCallback(WatchFrameRate);
        _fpsProtection.ExitScene();
        string file = _sceneFile;
        if (_scene != null)
            SceneManager.Unload(_scene.Name, () => AssetsFactory.Instance.UnloadAsset(file));
        (_scene, _sceneFile) = (null, "");
        Performance.Clear();
    }
}

using CSCommon.GuildLeague.Data;
using Ombrel.Kernal;
using Protocol;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.GuildLeague;

/// <summary>Loads the league's map and shows on it whose the builds and their roads are, and where the players go.</summary>
public sealed class GuildLeagueMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private const string SceneName = "8103";
    private const string ScenePath = $"Assets/Res/Scene/{SceneName}/{SceneName}.scene";
    private const int FirstHome = 1001;
    private const int LastHome = 1020;
    private const int MapFps = 60;

    private readonly Dictionary<uint, GuildPlayerView> _guildPlayerViewDic = [];
    private EffectMediator _effectMediator = null!;
    private CameraMediator _cameraMediator = null!;
    private BuildManager? _buildManager;
    private SceneLoading? _sceneLoader;
    private CameraDrag? _cameraDrag;
    private TilemapManager? _tilemapManager;
    private bool _isEntered;
    private bool _isLoaded;
    private float _bundleProgress;

    /// <summary>The frame rate before the map was shown; 0 is none.</summary>
    private int _fps;

    public GuildLeagueProxy GuildLeagueProxy { get; private set; } = null!;

    /// <summary>The map is there instead of a battle.</summary>
    public bool IsMapShown => _tilemapManager != null;

    public BuildManager BuildManager => _buildManager ??= new(this, Layers[0]);

    public override void Start()
    {
        AddEventListener(MEventType.EnterSceneGuildLeague, _ => EnterGuildLeague(), -100);
        AddEventListener(MEventType.LeaveSceneGuildLeague, _ => OnLeaveScene(), -100);
        // A battle's map or the cities' takes this one's place, and leaving the league later doesn't stop it.
        AddEventListener(MEventType.EnterScene, _ => CloseMap(), 0);
        AddEventListener(MEventType.UpdatePlayerGuildLeague, args => OnUpdatePlayer(args.GetData<GuildPlayer>()), -100);
        AddEventListener(MEventType.LookToMeGuildLeague, _ => MoveToMyView(), -100);
        AddEventListener(MEventType.UpdateBuildGuildLeague, args => UpdateBuild(args.GetData<List<CsClanWarSceneBuild>>()), -100);
        AddEventListener(MEventType.UpdateBattleCampGuildLeague, _ => DrawMap(), -100);
        _effectMediator = RetrieveMediator<EffectMediator>()!;
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        GuildLeagueProxy = RetrieveProxy<GuildLeagueProxy>();
    }

    public EffectView? AddEffect(IView owner, int effectId) => _effectMediator.AddEffect(owner, effectId);

    public void RemoveEffect(IView owner, int effectId) => _effectMediator.RemoveEffect(owner, effectId);

    public void RemoveEffect(EffectView effect) => _effectMediator.RemoveEffect(effect);

    // ---- what the scripts may ask of the server

    public void EnterGuildLeagueReq() => GuildLeagueProxy.Send(new() { Op = CsClanWarReq.Types.ClanWarReqOp.Enter });

    public void ShowFightReq() => GuildLeagueProxy.Send(new() { Op = CsClanWarReq.Types.ClanWarReqOp.Show });

    public void SignFightReq() => ShowFightReq();

    public void MoveFightReq(int x, int y)
    {
        if (GuildLeagueProxy.GuildMapManager.GetTileDataByPos(x, y) is { } tile)
            GuildLeagueProxy.Send(new() { Op = CsClanWarReq.Types.ClanWarReqOp.Move, TargetGrid = tile.Id });
    }

    public void MoveToMyView()
    {
        if (GetPlayerView(GuildLeagueProxy.MyGuildId, GuildLeagueProxy.MyPlayerId) is { } view)
            _cameraDrag?.MoveToTarget(view.Position);
    }

    public GuildPlayerView? GetPlayerView(int guildId, uint playerId)
    {
        if (_guildPlayerViewDic.TryGetValue(playerId, out GuildPlayerView? view) && view.GuildId == guildId)
            return view;
        bool isKnown = _guildPlayerViewDic.Values.Any(other => other.GuildId == guildId);
        Log.Warning(isKnown ? "玩家不存在 id:" + playerId : "公会不存在 id:" + guildId);
        return null;
    }

    private void EnterGuildLeague()
    {
        if (_isEntered)
            return;
        _isEntered = true;
        _bundleProgress = 0.5f;
        UpdateLoadingProgress(0f);
        AssetsFactory.Instance.LoadSceneAsync(ScenePath, LoadSceneBundleDone);
    }

    private void LoadSceneBundleDone(object? bundle)
    {
        // Left meanwhile.
        if (!_isEntered || _isLoaded)
        {
            AssetsFactory.Instance.UnloadAsset(ScenePath);
            return;
        }
        _isLoaded = true;
        _bundleProgress = 1f;
        _sceneLoader = SceneManager.Load($"{SceneName}/{SceneName}", beside: true);
        Scheduler.NeverPause.RepeatCall(0f, UpdateLoadingProgress);
        UpdateLoadingProgress(0f); // last, for the scripts may leave upon it
    }

    /// <summary>Half for the file and half for what is in it.</summary>
    private void UpdateLoadingProgress(float elapsed)
    {
        if (_sceneLoader is not { IsDone: true })
        {
            HostLuaBridge.UpdateLoadingProgress(((_sceneLoader?.Progress ?? 0f) + _bundleProgress) * 50f);
            return;
        }
        Scheduler.NeverPause.CancelCallback(UpdateLoadingProgress);
        HostLuaBridge.LoadStageDone();
        // They may have left, and be back already.
        if (_sceneLoader is { IsDone: true })
            InitMap();
    }

    private void InitMap()
    {
        SceneObject? camera = _sceneLoader!.Scene?.Find("/" + SceneName + "Camera");
        _tilemapManager = camera?.GetComponent<TilemapManager>();
        _cameraDrag = camera?.GetComponent<CameraDrag>();
        if (_tilemapManager == null || _cameraDrag == null)
        {
            Log.Error($"The scene {SceneName} has no camera for the map");
            return;
        }
        _tilemapManager.CickPositionCallFun = CickPositionCall;
        _facade.Pause = false;
        SetBattleCamera(false);
        DrawMap();
        MoveToMyView();
        _fps = Config.FPS;
        Config.FPS = MapFps;
    }

    private void SetBattleCamera(bool enabled)
    {
        if (_cameraMediator.MainCamera is { } camera && camera.Alive())
            camera.Enabled = enabled;
    }

    private void OnLeaveScene()
    {
        if (!_isEntered)
            return;
        CloseMap();
        _facade.Pause = true;
        DispatchEvent(MEventType.ExitScene);
    }

    private void CloseMap()
    {
        foreach (GuildPlayerView view in _guildPlayerViewDic.Values)
            view.Destroy();
        _guildPlayerViewDic.Clear();
        _buildManager?.Clear();
        Scheduler.NeverPause.CancelCallback(UpdateLoadingProgress);
        if (_isLoaded)
        {
            _sceneLoader?.Cancel();
            SceneManager.Unload(SceneName, static () => AssetsFactory.Instance.UnloadAsset(ScenePath));
        }
        _isEntered = _isLoaded = false;
        _bundleProgress = 0f;
        (_sceneLoader, _cameraDrag, _tilemapManager) = (null, null, null);
        SetBattleCamera(true);
        if (_fps != 0)
            Config.FPS = _fps;
        _fps = 0;
    }

    private void OnUpdatePlayer(GuildPlayer player)
    {
        // In a battle and among the cities there is no map to show him on.
        if (RetrieveProxy<StageProxy>().IsInStage || RetrieveProxy<SandTableProxy>().IsEnabled)
            return;
        uint id = player.ClanWarPlayer.Uin;
        GuildPlayerView? view = _guildPlayerViewDic.GetValueOrDefault(id);
        bool isNew = view?.GuildId != player.GuildId;
        if (view == null || isNew)
        {
            view?.Destroy(); // he comes from another guild
            _guildPlayerViewDic[id] = view = new GuildPlayerView(this, player, Layers[0]);
        }
        view.UpdatePlayerView();
        if (isNew && player.IsMe)
            _cameraDrag?.MoveToTarget(view.Position);
    }

    private void CickPositionCall((int X, int Y) place)
    {
        if (GuildLeagueProxy.GuildMapManager.GetTileDataByPos(place.X, place.Y) is { } tile)
            HostLuaBridge.ClickTileGuildLeague(tile);
    }

    /// <summary>Again with the news of the camps: the answer to the entry ends with them, and may be later than the map.</summary>
    private void DrawMap()
    {
        if (_tilemapManager == null)
            return;
        UpdateAllBuilds(_tilemapManager);
        for (int id = FirstHome; id <= LastHome; id++)
        {
            // A smaller league has fewer homes.
            if (GuildLeagueProxy.GetTileDataById(id) != null)
                BuildManager.UpdateBattleCamp(id, GuildLeagueProxy.CanBattleCamp);
        }
    }

    /// <summary>Whoever takes a build also ends roads of its last owner, and roads share tiles: so all are drawn anew.</summary>
    private void UpdateBuild(List<CsClanWarSceneBuild> builds)
    {
        if (_tilemapManager == null || builds.Count == 0)
            return;
        UpdateAllBuilds(_tilemapManager);
        foreach (CsClanWarSceneBuild build in builds)
        {
            if (build.ClanId < 1)
                UpdateRoads(_tilemapManager, build, Color.White);
        }
    }

    private void UpdateAllBuilds(TilemapManager map)
    {
        map.Clear();
        foreach ((int guild, List<int> builds) in GuildLeagueProxy.GuildBuildDic)
        {
            Color? color = ColorOf(guild);
            foreach (int id in builds)
            {
                CsClanWarSceneBuild build = GuildLeagueProxy.BuildsDic[id];
                if (color != null)
                    UpdateRoads(map, build, color.Value);
                if (build.InitialClanId > 0 && GuildLeagueProxy.GetTileDataById(id) is { } tile)
                    map.UpdateHome((tile.TilePos[0], tile.TilePos[1]), color ?? Color.White);
            }
        }
    }

    private Color? ColorOf(int guildId) =>
        GuildLeagueProxy.GetGuildIndex(guildId) is var index and >= 0 ? GuildPlayerView.Colors[index % GuildPlayerView.Colors.Length] : null;

    /// <summary>Roads join builds of one owner; those of a build without an owner lose their colour.</summary>
    private void UpdateRoads(TilemapManager map, CsClanWarSceneBuild build, Color color)
    {
        if (GuildLeagueProxy.GuildMapManager.GetTileIdsConfig(build.Id) is not { } joined)
        {
            Log.Error("公会联赛配置错误 id:" + build.Id);
            return;
        }
        foreach (int other in joined)
        {
            if (!GuildLeagueProxy.BuildsDic.TryGetValue(other, out CsClanWarSceneBuild? neighbour) || (build.ClanId > 0 && neighbour.ClanId != build.ClanId))
                continue;
            // Of several shortest roads both ends must find the same one.
            foreach ((int X, int Y) tile in GuildLeagueProxy.GuildMapManager.Find(int.Min(build.Id, other), int.Max(build.Id, other)) ?? [])
                map.AddEdge(tile, color);
        }
    }
}

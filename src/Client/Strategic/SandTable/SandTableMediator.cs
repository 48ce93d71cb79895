using System.Numerics;
using ClientOnly.SandTable.Data;
using ClientOnly.SandTable.View;
using CSCommon.Map;
using Ombrel.Kernal;

namespace ClientOnly.SandTable;

/// <summary>Shows the cities and actors of the sand table from when its scene is there until it is left.</summary>
public sealed class SandTableMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private const string ActorIconPath = "Assets/Res/Prefab/SandTableActor.prefab";
    private const string WayLineAssetPath = "Assets/Res/Prefab/SandTableWayLine.prefab";
    private const string ArrowPath = "Assets/Res/Effect/Guild/battle_fx.prefab";

    private readonly Dictionary<uint, ActorView> _actorDic = [];
    private readonly Dictionary<int, BuildingView> _buildingDic = [];
    private readonly Queue<WayLineView> _wayLinePool = [];
    private readonly List<string> _loaded = [];
    private MapMediator _mapMediator = null!;
    private SandTableProxy _proxy = null!;
    private (int Event, EventHandler Handler)[] _localListeners = [];
    private SandTableView? _sandTableView;
    private CameraController? _cameraController;
    private BuildingEffectHandler? _buildingEffectHandler;
    private ObjectTemplate? _headPrefab;
    private ObjectTemplate? _wayLinePrefab;
    private SceneObject? _arrowView;
    private ActorView? _myActor;
    private bool _isTerritoryInitialized;
    private bool _isPassWaysVisible;

    public override void Start()
    {
        _mapMediator = RetrieveMediator<MapMediator>()!;
        _proxy = RetrieveProxy<SandTableProxy>();
        AddEventListener(MEventType.EnterScene, _ => OnEnterScene(), 0);
        AddEventListener(MEventType.LoadSceneDone, _ => OnLoadSceneDone(), 0);
        AddEventListener(MEventType.ExitScene, _ => OnExitScene(), 0);
        _localListeners =
        [
            (MEventType.AddActor, args => OnAddActor(args.GetData<ActorData>())),
            (MEventType.RemoveActor, args => OnRemoveActor(args.GetData<uint>())),
            (MEventType.FocusMyActor, _ => OnFocusMyActor()),
            (MEventType.SetActorPosition, args => OnSetActorPosition(args.GetData<ActorData>())),
            (MEventType.MoveActor, args => OnMoveActor(args.GetData<MEventType.MoveActorParamClass>())),
            (MEventType.UpdateBuildingState, args => OnUpdateBuildingState(args.GetData<BuildingData>())),
            (MEventType.ActorFight, args => OnActorFight(args.Data as ActorData)),
            (MEventType.ActorDie, args => OnActorDie(args.GetData<ActorData>())),
            (MEventType.UpdateActorIcon, args => _actorDic.GetValueOrDefault(args.GetData<ActorData>().Id)?.UpdateHeadIcon()),
            (MEventType.UpdateActorPower, args => _actorDic.GetValueOrDefault(args.GetData<ActorData>().Id)?.UpdatePower()),
            (MEventType.SandTableBuildingHurt, args => GetBuildingView(args.GetData<BuildingData>())?.Flash()),
        ];
    }

    /// <summary>Brings a city into the middle of the picture, or with 0 the player's own actor.</summary>
    public void Focus(int buildingId, bool useTween)
    {
        if (_myActor == null || _cameraController == null)
            return;
        if (buildingId == 0)
            _cameraController.MoveTo(_myActor.Position, useTween);
        else if (GetBuildingView(buildingId) is { } city)
            _cameraController.MoveTo(city.Position, useTween);
    }

    private void OnEnterScene()
    {
        if (!_proxy.IsEnabled)
            return;
        Preload(ActorIconPath, template => _headPrefab = template);
        Preload(WayLineAssetPath, template => _wayLinePrefab = template);
        Preload(ArrowPath, template => _arrowView ??= template.Instantiate(Layers[0]));
        _buildingEffectHandler = new BuildingEffectHandler(_proxy, _mapMediator);
        _buildingEffectHandler.PreloadAssets();
    }

    private void Preload(string path, Action<ObjectTemplate> loaded) => _mapMediator.PreloadAssets(path, asset =>
    {
        if (asset == null)
            return;
        _loaded.Add(path);
        if (asset is ObjectTemplate template)
            loaded(template);
    });

    private void OnLoadSceneDone()
    {
        if (!_proxy.IsEnabled || _sandTableView != null)
            return;
        _sandTableView = new SandTableView();
        _cameraController = new CameraController(RetrieveProxy<MapProxy>().Manager.Current, CameraSizeChanged, CameraPropertyChanged);
        foreach ((int type, EventHandler handler) in _localListeners)
            AddEventListener(type, handler, 0);
    }

    private void OnExitScene()
    {
        if (_sandTableView != null)
        {
            foreach ((int type, EventHandler handler) in _localListeners)
                RemoveEventListener(type, handler);
        }
        _isTerritoryInitialized = _isPassWaysVisible = false;
        // They give their way lines back.
        foreach (ActorView actor in _actorDic.Values)
            actor.Destroy();
        _actorDic.Clear();
        _myActor = null;
        _buildingDic.Clear();
        foreach (WayLineView line in _wayLinePool)
            line.Destroy();
        _wayLinePool.Clear();
        _buildingEffectHandler?.Destroy();
        _sandTableView?.Destroy();
        _cameraController?.Destroy();
        // Nobody was there yet to take it.
        if (_arrowView.Alive())
            _arrowView.DestroyNow();
        (_buildingEffectHandler, _sandTableView, _cameraController, _arrowView) = (null, null, null, null);
        _headPrefab = _wayLinePrefab = null;
        foreach (string path in _loaded)
            UnloadAsset(path);
        _loaded.Clear();
    }

    private void CameraSizeChanged(float size)
    {
        _sandTableView!.CameraSizeChanged(size);
        bool wasVisible = _isPassWaysVisible;
        _isPassWaysVisible = _sandTableView.Layer >= SandTableView.ConnectionLayer;
        if (!wasVisible)
            UpdatePassWays();
        if (_sandTableView.Layer >= SandTableView.TerritoryLayer)
            InitTerritoryMap();
    }

    private void CameraPropertyChanged()
    {
        HostLuaBridge.SandTableCameraPropertyChanged();
        _buildingEffectHandler?.CameraPropertyChanged();
    }

    private void UpdatePassWays()
    {
        if (_isPassWaysVisible)
            _sandTableView!.UpdatePassWays(_proxy.Manager.GetPassWays());
    }

    private void InitTerritoryMap()
    {
        if (_isTerritoryInitialized)
            return;
        _isTerritoryInitialized = true;
        foreach (BuildingView city in _buildingDic.Values)
        {
            if (city.Data.Owner != 0 && _proxy.Manager.GetTerritoryConfig(city.Data.Id) is { } territory)
                city.UpdateTerritory(territory);
        }
    }

    private BuildingView? GetBuildingView(int id) => GetBuildingView(_proxy.Manager.GetBuilding(id));

    /// <summary>None for a city that the scene doesn't have.</summary>
    private BuildingView? GetBuildingView(BuildingData data)
    {
        if (_buildingDic.TryGetValue(data.Id, out BuildingView? view))
            return view;
        if (!_sandTableView!.FindBuilding(data.Id, out SpriteRenderer? big, out SpriteRenderer? small))
            return null;
        view = new BuildingView(data, _sandTableView.TerritoryTilemap, big!, small!);
        _buildingDic.Add(data.Id, view);
        return view;
    }

    private void OnUpdateBuildingState(BuildingData data)
    {
        _sandTableView!.UnlockClick();
        if (GetBuildingView(data) is not { } city)
            return;
        BuildState last = city.State;
        city.UpdateState();
        if (last != data.State)
            _buildingEffectHandler?.UpdateEffect(city);
        if (city.Camp == data.Camp)
            return;
        if (_isTerritoryInitialized && _proxy.Manager.GetTerritoryConfig(data.Id) is { } territory)
            city.UpdateTerritory(territory);
        UpdatePassWays();
    }

    private ActorView? GetActor(uint id)
    {
        if (!_actorDic.TryGetValue(id, out ActorView? actor))
            Log.Info("沙盘找不到玩家对象： " + id);
        return actor;
    }

    private void OnAddActor(ActorData data)
    {
        // His league may be another one.
        _actorDic.GetValueOrDefault(data.Id)?.UpdateColor();
        if (_headPrefab == null || _actorDic.ContainsKey(data.Id))
            return;
        var actor = new ActorView(Layers[0], _headPrefab);
        actor.SetData(data);
        data.Reference++;
        _actorDic.Add(data.Id, actor);
        if (!data.IsMine)
            return;
        _myActor = actor;
        actor.SetArrow(_arrowView);
        HostLuaBridge.MyActorCreateDone();
    }

    private void OnRemoveActor(uint id)
    {
        if (!_actorDic.Remove(id, out ActorView? actor))
            return;
        actor.Destroy();
        _proxy.Manager.RemoveActor(id);
    }

    private void OnSetActorPosition(ActorData data)
    {
        if (GetActor(data.Id) is not { } actor || data.State != ActorData.StateEnum.Idle)
            return;
        actor.StopMove(true);
        if (GetBuildingView(data.CurrentBuilding) is { } city)
            actor.Position = city.Position;
    }

    private void OnMoveActor(MEventType.MoveActorParamClass move)
    {
        if (GetActor(move.Actor!.Id) is not { } actor || GetBuildingView(move.Actor.CurrentBuilding) is not { } start
            || GetBuildingView(move.TargetBuilding) is not { } target)
        {
            return;
        }
        float share = move.Duration > 0f ? float.Clamp(move.Elapsed / move.Duration, 0f, 1f) : 0f;
        actor.Move(
            actor.WayLine ?? CreateWayLine(), Vector3.Lerp(start.Position, target.Position, share), target.Position,
            float.Max(0f, move.Duration - move.Elapsed));
    }

    private WayLineView? CreateWayLine()
    {
        if (!_wayLinePool.TryDequeue(out WayLineView? line))
            return _wayLinePrefab == null ? null : new WayLineView(_wayLinePrefab, Layers[0], _wayLinePool.Enqueue);
        line.Enable();
        return line;
    }

    private void OnActorFight(ActorData? data)
    {
        if (data == null || GetActor(data.Id) is not { } actor)
            return;
        BuildState state = _proxy.Manager.GetBuilding(data.CurrentBuilding).State;
        if (state == BuildState.Idle || GetBuildingView(data.CurrentBuilding) is not { } city)
            return;
        if (state is BuildState.Pvp or BuildState.Pvn)
            actor.AttackOrDefend(city);
        else if (state == BuildState.Pve)
            actor.AttackCity(city);
    }

    private void OnActorDie(ActorData data)
    {
        if (GetActor(data.Id) is not { } actor)
            return;
        Settle(actor);
        actor.Die(() =>
        {
            actor.StopMove(true);
            if (data.IsNpc)
                OnRemoveActor(data.Id);
            else if (GetBuildingView(data.CurrentBuilding) is { } city)
                actor.Position = city.Position;
        });
    }

    private void OnFocusMyActor()
    {
        if (_myActor != null && Settle(_myActor))
            Focus(0, false);
    }

    /// <summary>Puts an actor into his city who has never been put anywhere; false when there is no such city.</summary>
    private bool Settle(ActorView actor)
    {
        if ((actor.Position with { Y = 0f }).LengthSquared() >= 1e-10f)
            return true;
        if (GetBuildingView(actor.Data.CurrentBuilding) is not { } city)
            return false;
        actor.Position = city.Position;
        return true;
    }
}

/*
 * Turns battle events and calls from other classes into orders for the components on the scene's
 * camera root. CameraTrace does the following and sizing, while shaking, zooming in and backing
 * away each have a helper of their own. Start looks up its partners, then Init finds the camera,
 * and the listeners come last because they rely on both. Entering a scene picks one of four ways
 * to show it and switches the trace on; leaving switches it off and drops what was followed. The
 * size last asked for is kept here, so that it can be applied once zooming is allowed.
 */
using System.Numerics;
using ClientOnly.TowerDefence;
using CSCommon.Map;
using Ombrel.Kernal;
using IMovable = ClientOnly.Movement.IMovable;

namespace ClientOnly.BattleCamera;

/// <summary>The battle's camera: what it follows, how much it shows, and how each kind of battle begins.</summary>
public sealed class CameraMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private const int AutoFightSizeMisc = 53;
    private const int ZoomSpeedMisc = 506;
    private const int CrystalEffect = 1354;
    private const float CrystalMoveTime = 1f;
    /// <summary>
    /// A wanted size this close to the stored one, or closer, is not passed on.
    /// </summary>
    private const float LeastSizeChange = 0.1f;

    private SceneObject _cameraRoot = null!;
    private CameraTrace _cameraTrace = null!;
    private CameraShake? _cameraShake;
    private CameraZoomin _cameraZoomIn = null!;
    private CameraAutoZoom? _autoZoom;
    private Camera _mainCamera = null!;
    private TweenHandle? _tweener;
    /// <summary>
    /// Includes the stage's offset. Zero or less means that no size is waiting for OnEnterScene;
    /// leaving a scene sets it to -1.
    /// </summary>
    private float _lastCameraSize;

    private StageProxy _stageProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private RoleMediator _roleMediator = null!;
    private EffectMediator _effectMediator = null!;
    private TowerDefenceMediator _towerDefenceMediator = null!;

    /// <summary>Shows the battle.</summary>
    public Camera? MainCamera => _mainCamera;

    public SceneObject MainCameraRoot => _cameraRoot;

    /// <summary>
    /// Null when the current stage doesn't implement ICameraSetup; callers then count the offset
    /// and the forced size as zero.
    /// </summary>
    private ICameraSetup? Setup => _stageProxy.Current as ICameraSetup;

    private float CameraSizeOffset => Setup?.CameraSizeOffset ?? fix.Zero;

    public override void Start()
    {
        _stageProxy = RetrieveProxy<StageProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        _effectMediator = RetrieveMediator<EffectMediator>()!;
        _towerDefenceMediator = RetrieveMediator<TowerDefenceMediator>()!;
        Init();
        AddListener();
    }

    private void Init()
    {
        // Without this root nothing below can work, so Start fails here with a clear message. The
        // shake and the automatic zoom may be missing, and calls to them then do nothing.
        _cameraRoot = SceneObject.Find("/MainCamera") ?? throw new InvalidOperationException("The scene has no camera");
        _mainCamera = _cameraRoot.GetComponentInChildren<Camera>(includeInactive: true)!;
        _cameraShake = _cameraRoot.GetComponentInChildren<CameraShake>(includeInactive: true);
        _autoZoom = _cameraRoot.GetComponentInChildren<CameraAutoZoom>(includeInactive: true);
        _cameraTrace = _cameraRoot.GetOrAddComponent<CameraTrace>();
        _cameraZoomIn = new(_mainCamera);
        _cameraTrace.UpdatePosition = UpdatePosition;
        _cameraTrace.MapManager = RetrieveProxy<MapProxy>().Manager;
        // Stays off until OnEnterScene, so that nothing is traced before there is a map.
        _cameraTrace.Enabled = false;
        // The component's own speed stands when the configuration has no such entry.
        if (MiscConfig.Data.ContainsKey(ZoomSpeedMisc))
        {
            MiscConfig.Get(ZoomSpeedMisc, 0, out float speed);
            _cameraTrace.zoomOutSpeed = speed;
        }
        EnableFollowAndZoom(false, false);
    }

    private void AddListener()
    {
        AddEventListener(MEventType.EnterScene, OnEnterScene, 0);
        AddEventListener(MEventType.ExitScene, OnExitScene, 0);
        AddEventListener(MEventType.GameOver, args => EnableFollowAndZoom(false, false), 0);
        AddEventListener(MEventType.MoveCameraToCrystal, OnMoveCameraToCrystal, 0);
        AddEventListener(MEventType.SyncCameraPosition, args => _cameraTrace.CatchUp(), 0);
        AddEventListener(MEventType.SetCameraFollowState, SetCameraFollowState, 0);
        AddEventListener(MEventType.UpdateCameraSize, args => SetCameraSize(args.GetData<float>(), false), 0);
        AddEventListener(MEventType.AdddCameraSize, AddCameraSize, 0);
    }

    private void OnEnterScene(MEventArgs args)
    {
        MapData map = args.GetData<MapData>();
        // The first match wins: automatic fights show the whole map's middle, a frozen position
        // shows that place, a fixed size follows without zooming, and the rest follow and zoom. A
        // stage with both a frozen position and a fixed size therefore doesn't follow.
        if (_stageProxy.AutoFight)
        {
            MiscConfig.Get(AutoFightSizeMisc, 0, out float size);
            // A map of 40 by 30 is shown around (20, 0, 15).
            Vector2 mapSize = map.Size.ToFloatVec();
            ShowPlace(size, new(mapSize.X / 2f, 0f, mapSize.Y / 2f));
        }
        else if (Setup is { FrozenCameraPosition: { } frozen })
        {
            Vector2 place = frozen.ToFloatVec();
            ShowPlace(Setup.FixedCameraSize, new(place.X, 0f, place.Y));
        }
        else if (Setup is { } setup && setup.FixedCameraSize != fix.Zero)
        {
            ForceCameraSize(setup.FixedCameraSize);
            EnableFollowAndZoom(true, false);
        }
        else
        {
            // Has to come before the size below, because the trace applies an immediate size only
            // while zooming is enabled.
            EnableFollowAndZoom(true, true);
            // Its troops came before its map and have said what is to be seen of them.
            if (_lastCameraSize > 0f)
                _cameraTrace.SetCameraSize(_lastCameraSize, immediate: true);
        }
        EnableCameraTrace(true);
    }

    /// <summary>A picture that neither follows nor zooms.</summary>
    public void ShowPlace(float size, Vector3 place)
    {
        ForceCameraSize(size);
        // Written straight to the root, past the trace's clamping to the map. With following off,
        // the trace doesn't pull it back to a target.
        _cameraRoot.Transform.LocalPosition = place;
        EnableFollowAndZoom(false, false);
    }

    // The size of a camera that doesn't zoom.
    private void ForceCameraSize(float size)
    {
        // Stored even when it isn't positive, but such a sum never reaches the camera. A size of 8
        // with an offset of 2 shows 10.
        _lastCameraSize = size + CameraSizeOffset;
        if (_lastCameraSize > 0f)
            _cameraTrace.ForceCameraSize(_lastCameraSize);
    }

    private void OnExitScene(MEventArgs args)
    {
        // Keeps the old scene's size from being applied when the next one is entered.
        _lastCameraSize = -1f;
        EnableFollowAndZoom(false, false);
        EnableCameraTrace(false);
        StopShakeAndZoom();
        _cameraTrace.Clear();
        _tweener?.Kill();
        _tweener = null;
    }

    public void EnableFollowAndZoom(bool follow, bool zoom)
    {
        _cameraTrace.enableFollow = follow;
        _cameraTrace.enableZoom = zoom;
    }

    public void EnableCameraTrace(bool enabled) => _cameraTrace.Enabled = enabled;

    /// <summary>
    /// The offset goes first: an immediate target moves the camera within the second call, which
    /// already adds the offset.
    /// </summary>
    public void SetFollowTarget(IMovable? target, bool immediate, Vector3 offset)
    {
        _cameraTrace.SetTargetOffset(offset);
        _cameraTrace.SetFollowTarget(target, immediate);
    }

    public void SetCameraSize(float size, bool immediate)
    {
        // Holds for immediate requests too. With no offset, a wish for 10.05 after 10 changes
        // nothing, while 10.2 is taken.
        if (float.Abs(size - _lastCameraSize) <= LeastSizeChange)
            return;
        _lastCameraSize = size + CameraSizeOffset;
        _cameraTrace.SetCameraSize(_lastCameraSize, immediate);
    }

    /// <summary>As the own troop's formation wants it, or the mode.</summary>
    public void ResetCameraSize(bool immediate)
    {
        if (_troopsProxy.Manager.MyTroop is not { } troop)
            return;
        // Zero stands for no forced size, and the formation of the own troop then decides. Without
        // an own troop the method has already returned, even if the mode forces a size.
        fix forced = Setup?.ForcedCameraSize ?? fix.Zero;
        SetCameraSize(forced != fix.Zero ? forced : troop.Formation.CameraSize, immediate);
    }

    private void AddCameraSize(MEventArgs args)
    {
        // Outside a fight round the event is ignored. The amount is added to the stored size, not
        // to the one the camera has eased to so far.
        if (_towerDefenceMediator.IsFightRound)
            SetCameraSize((fix)_lastCameraSize + args.GetData<fix>(), false);
    }

    private void SetCameraFollowState(MEventArgs args)
    {
        MEventType.CameraFollowStateClass param = args.GetData<MEventType.CameraFollowStateClass>();
        // When the troop has no leader, or the leader has no role on show, the target and both
        // switches stay as they were.
        if (param.Target?.MainLeader is not { } leader || _roleMediator.GetRole(leader.Id) is not { } role)
            return;
        SetFollowTarget(role, false, Vector3.Zero);
        EnableFollowAndZoom(param.EnableFollow, param.EnableZoom);
    }

    /// <summary>The battle waits while the camera goes to a fallen crystal.</summary>
    private void OnMoveCameraToCrystal(MEventArgs args)
    {
        MonsterData crystal = args.GetData<MonsterData>();
        _troopsProxy.Pause = true;
        // Otherwise the trace would pull the root back to its target while the tween moves it.
        // Nothing here turns following on again after the flight.
        EnableFollowAndZoom(false, false);
        // Kept in a field so that leaving the scene can kill a flight under way. The trace's
        // switches play no part in this movement, and the scripts hear of it through OnUpdate.
        _tweener = Tweens.Move(_cameraRoot.Transform, crystal.Position.ToFloatVec(), CrystalMoveTime)
            .OnUpdate(UpdatePosition)
            .OnComplete(() =>
            {
                _effectMediator.AddEffect(_roleMediator.GetRole(crystal.Id), CrystalEffect);
                _tweener = null;
                _troopsProxy.Pause = false;
            });
    }

    public void SyncTransform() => _cameraTrace.SyncTransform();

    public void MoveToTarget(IMovable target, float speed) => _cameraTrace.MoveToTarget(target, speed);

    public void Shake(float delay, Vector3 amplitude, int times, float frequency, float attenuation) =>
        _cameraShake?.Shake(delay, amplitude, times, frequency, attenuation);

    /// <summary>
    /// Starts at once, and the attenuation of 1 keeps every swing as wide as the first.
    /// </summary>
    public void Shake(float x, float y, float z, int times, float frequency) => Shake(0f, new(x, y, z), times, frequency, 1f);

    public void ResetShakeCenter() => _cameraShake?.ResetShakeCenter();

    public void Zoomin(float delay, float amplitude, uint times, float zoominTime, float holdTime, float zoomoutTime) =>
        _cameraZoomIn.Zoomin(delay, amplitude, times, zoominTime, holdTime, zoomoutTime);

    /// <summary>
    /// Both helpers put back what they changed: the angle of view and the resting position.
    /// </summary>
    public void StopShakeAndZoom()
    {
        _cameraZoomIn.Stop();
        _cameraShake?.Stop();
    }

    public void AutoZoom(float duration) => _autoZoom?.ZoomOut(duration);

    public void UpdateRenderQuality(Config.QualityLevelEnum quality)
    {
    }

    /// <summary>Tells the scripts that the picture moved.</summary>
    public void UpdatePosition() => HostLuaBridge.CameraPositionChanged();
}

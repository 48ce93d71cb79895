using System.Numerics;
using CSCommon.CommanderSealDungeon;
using CSCommon.CommanderSealDungeon.Data;
using Ombrel.Kernal;

namespace ClientOnly.CommanderSealDungeon;

/// <summary>Shows a run: the squad flows after its places, the camera runs ahead of it, gates and arrows get their pictures.</summary>
public sealed class CommanderSealDungeonMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private const int HitEffect = 1127;
    private const int DeathEffect = 1180;
    private const int FewerEffect = 1189;
    private const int MoreEffect = 1190;
    private const int ShootSound = 310005;
    private const int DeathSound = 310016;
    private const int ChangeSound = 310018;
    private const int MarchSound = 310022;
    private const int WalkAction = 20;
    private const int SquadSoldier = 10001;
    private const float ArrowSpeed = 40f;

    /// <summary>Half the picture at least: the way in its width, and what comes towards the squad.</summary>
    private const float HalfWidth = 4.5f, HalfHeight = 8f;

    /// <summary>The part of the way to its place that a soldier is drawn further in a picture.</summary>
    private const float ScaleX = 0.3f;

    private readonly Dictionary<CommanderSealMonsterData, ItemView> _itemDic = [];
    private readonly Dictionary<CommanderSealMonsterData, ItemView> _itemCache = [];
    private readonly Dictionary<ArrowBullet, BulletView> _bulletDic = [];
    private readonly Dictionary<ArrowBullet, BulletView> _bulletCache = [];
    private CameraMediator _cameraMediator = null!;
    private RoleMediator _roleMediator = null!;
    private EffectMediator _effectMediator = null!;
    private GamepadMediator _gamepadMediator = null!;
    private SoundMediator _soundMediator = null!;
    private DungeonFight? _dungeonFight;
    private EmptyMovable? _emptyMovable;
    private Vector3 _enemyPosition;

    // The middle of the squad as it is drawn.
    private Vector3 _offsetMove;

    public override void Start()
    {
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        _effectMediator = RetrieveMediator<EffectMediator>()!;
        _gamepadMediator = RetrieveMediator<GamepadMediator>()!;
        _soundMediator = RetrieveMediator<SoundMediator>()!;
        AddEventListener(MEventType.EnterScene, _ => OnEnterScene(), -100);
        AddEventListener(MEventType.ExitScene, _ => OnExitScene(), -100);
        AddEventListener(MEventType.AddDungeonManager, OnAddDungeonManager, -100);
        AddEventListener(MEventType.RemoveDungeonManager, _ => _dungeonFight = null, -100);
        AddEventListener(MEventType.AddCommanderSealDungeonItem, args => OnAddItem(args.GetData<CommanderSealMonsterData>()), 0);
        AddEventListener(MEventType.RemoveCommanderSealDungeonItem, args => Hide(_itemDic, _itemCache, args.GetData<CommanderSealMonsterData>()), 0);
        AddEventListener(MEventType.ChangeSoldierNumCommanderSealDungeon, args => OnChangeSoldierNum(args.GetData<bool>()), 0);
        AddEventListener(MEventType.AddRoleToMap, args => OnAddRoleToMap(args.GetData<RoleData>()), 100);
        AddEventListener(MEventType.RemoveRoleFromMap, args => OnRemoveRoleFromMap(args.GetData<RoleData>()), 0);
        AddEventListener(MEventType.AddBulletCommanderSealDungeon, args => OnAddBullet(args.GetData<ArrowBullet>()), 0);
        AddEventListener(MEventType.RemoveBulletCommanderSealDungeon, args => Hide(_bulletDic, _bulletCache, args.GetData<ArrowBullet>()), 0);
        AddEventListener(MEventType.ChangeEnemyPosCommanderSealDungeon, OnChangeEnemyPos, 0);
        AddEventListener(MEventType.ArrowBulletKillCommanderSealDungeon, OnArrowHit, 0);
    }

    private void OnAddDungeonManager(MEventArgs args)
    {
        _dungeonFight = args.GetData<DungeonFight>();
        _offsetMove = _dungeonFight.OffsetPos.ToFloatVec();
    }

    private void OnEnterScene()
    {
        if (_dungeonFight == null)
            return;
        _emptyMovable ??= new EmptyMovable(Layers[0]);
        _gamepadMediator.HideJoystick(true);
        _emptyMovable.Position = _dungeonFight.OffsetPos.ToFloatVec();
        _cameraMediator.SetFollowTarget(_emptyMovable, true, Vector3.Zero);
        _cameraMediator.SetCameraSize(float.Max(HalfHeight, Platform.Window.Height * HalfWidth / Platform.Window.Width), true);
        RepeatCall(0f, Update);
        _soundMediator.PlaySound(MarchSound, _emptyMovable);
    }

    private void OnExitScene()
    {
        if (_emptyMovable == null)
            return;
        _gamepadMediator.HideJoystick(false);
        CancelCallback(Update);
        foreach (Pickups.PickupView view in (IEnumerable<Pickups.PickupView>)[.. _itemDic.Values, .. _itemCache.Values, .. _bulletDic.Values, .. _bulletCache.Values])
            view.Destroy();
        _itemDic.Clear();
        _itemCache.Clear();
        _bulletDic.Clear();
        _bulletCache.Clear();
        _emptyMovable.Destroy();
        _emptyMovable = null;
    }

    private void Update(float dt)
    {
        if (_dungeonFight is not { } fight || _emptyMovable == null)
            return;
        if (fight.MySoldiers.Count > 0 && !fight.IsAutoFight)
            Follow(fight, _emptyMovable, dt);
        if (fight.GameOverStage > 0 || fight.MySoldiers.Count == 0)
            _emptyMovable.StopAudio();
        foreach ((ArrowBullet arrow, BulletView view) in _bulletDic)
            view.Position = Towards(view.Position, arrow.Position.ToFloatVec(), ArrowSpeed * dt);
        // Also when nobody is left to be counted. Last, for the scripts may leave the battle.
        ShowNumber(1, _offsetMove, fight.GetSoldierTotalHP(0));
        ShowNumber(2, _enemyPosition, fight.GetSoldierTotalHP(1));
    }

    private void Follow(DungeonFight fight, EmptyMovable anchor, float dt)
    {
        float speed = (float)fight.MoveSpeed.z;
        var scale = new Vector3(ScaleX, 0f, float.Clamp(dt * 10f * speed, 0f, 1f));
        foreach (Soldier soldier in fight.MySoldiers)
        {
            if (_roleMediator.GetRole(soldier.SoldierData.Id) is not { } role)
                continue;
            if (!role.IsWalking)
                role.Walk(WalkAction, speed / 0.3f);
            Vector3 shown = role.Position;
            role.Position = shown with { Y = 0f } + scale * (role.RealPosition - shown);
        }
        Vector3 middle = fight.OffsetPos.ToFloatVec();
        _offsetMove = _offsetMove.X == 0f ? middle : _offsetMove + scale * (middle - _offsetMove);
        // The squad is seen below the middle of the picture.
        float ahead = 0.7f * (_cameraMediator.MainCamera?.OrthographicSize ?? 0f) + (float)fight.OffsetB;
        Vector3 place = anchor.Position;
        anchor.Position = place with { Z = place.Z + 2f * dt * (middle.Z + ahead - place.Z) };
    }

    private void ShowNumber(int side, Vector3 place, fix number)
    {
        if (_cameraMediator.MainCamera is not { } camera)
            return;
        Vector3 point = camera.WorldToScreenPoint(place);
        HostLuaBridge.UpdateCommanderSealNum(side, point.X, point.Y, fix.FloorToInt(number));
    }

    private static Vector3 Towards(Vector3 start, Vector3 goal, float step)
    {
        // The height of what is drawn is its place among the rest.
        Vector3 way = goal - start with { Y = goal.Y };
        float length = way.Length();
        return length <= step ? goal : start + way * (step / length);
    }

    private void OnAddBullet(ArrowBullet arrow)
    {
        BulletView view = _bulletCache.Remove(arrow, out BulletView? used) ? used : new BulletView(Layers[0]);
        _bulletDic[arrow] = view;
        view.Position = arrow.Position.ToFloatVec();
        view.Rotation = (float)arrow.Rotation;
        view.Enable();
        _soundMediator.PlaySound(ShootSound, view);
    }

    private void OnAddItem(CommanderSealMonsterData item)
    {
        ItemView view = _itemCache.Remove(item, out ItemView? used) ? used : new ItemView(item, Layers[0]);
        _itemDic[item] = view;
        view.Position = item.Position.ToFloatVec();
        view.Rotation = 0f;
        view.Enable();
    }

    /// <summary>The battle uses its records again, and each finds its picture again.</summary>
    private static void Hide<TThing, TView>(Dictionary<TThing, TView> shown, Dictionary<TThing, TView> cache, TThing thing)
        where TThing : class
        where TView : Pickups.PickupView
    {
        if (!shown.Remove(thing, out TView? view))
            return;
        view.Disable();
        cache[thing] = view;
    }

    private void OnAddRoleToMap(RoleData unit)
    {
        if (_dungeonFight != null && unit is CommanderSealMonsterData { SoldierType: CommanderSealMonsterData.DataType.Solider })
            _roleMediator.GetRole(unit.Id)?.SetColorIndex(unit.SerialNumber == SquadSoldier ? Config.BlueCamp : Config.RedCamp);
    }

    private void OnRemoveRoleFromMap(RoleData unit)
    {
        if (_dungeonFight == null || !unit.IsDead || _roleMediator.GetRole(unit.Id) is not { } role)
            return;
        if (_effectMediator.AddEffect(role, DeathEffect) is { } effect)
            _soundMediator.PlaySound(DeathSound, effect);
    }

    private void OnArrowHit(MEventArgs args)
    {
        if (_roleMediator.GetRole(args.GetData<CommanderSealMonsterData>().Id) is { } role)
            _effectMediator.AddEffect(role, HitEffect);
    }

    private void OnChangeSoldierNum(bool isMore)
    {
        if (_dungeonFight == null)
            return;
        List<EffectView>? effects =
            _effectMediator.AddEffect(_emptyMovable, [isMore ? MoreEffect : FewerEffect], _dungeonFight.OffsetPos.ToFloatVec());
        if (isMore)
        {
            foreach (Soldier soldier in _dungeonFight.MySoldiers)
            {
                if (_roleMediator.GetRole(soldier.SoldierData.Id) is not { } role)
                    continue;
                role.Stand(false);
                role.Walk(WalkAction, 1.3f);
            }
        }
        if (effects is { Count: > 0 })
            _soundMediator.PlaySound(ChangeSound, effects[0]);
    }

    private void OnChangeEnemyPos(MEventArgs args)
    {
        // Nowhere when only the number has changed.
        if (args.GetData<EnemyPosNum>().Pos is var place && place.x != fix.Zero)
            _enemyPosition = place.ToFloatVec();
    }
}

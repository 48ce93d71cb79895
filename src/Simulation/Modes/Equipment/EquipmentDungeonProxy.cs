/*
 * Runs an equipment dungeon from the server's entry message to its result. MsgPWorldEnterRes notes
 * the id, FindConfig looks up the row, and CreateTroops sets up the map, the player's troop and
 * the monsters from it and prepares the counters. EnterFrame then refreshes the stars and, where
 * ground has to be held, watches the troop. Deaths, the end of time and the frame check meet in
 * CheckDungeonPass, which decides whether the battle is over. Clear drops the counts and the held
 * ground before another dungeon.
 */
using Protocol;

namespace CSCommon.EquipmentDungeon;

/// <summary>A designed map with something to do there; the result is how many of three stars were earned.</summary>
public partial class EquipmentDungeonProxy(GameFacade facade) : BattleModeProxy<EquipmentDungeonData>(facade), ICameraSetup
{
    private readonly RestrictArea _restrictArea = new();
    private readonly HoldPositionInfo _holdPosition = new();
    private SoldierSpawnerProxy _soldierSpawner = null!;
    private WildMonsterSpawnerProxy _monsterSpawner = null!;
    private MotionProxy _motionProxy = null!;
    private BuildingProxy _buildingProxy = null!;
    private SafeAreaProxy _safeAreaProxy = null!;
    private RoleProxy _roleProxy = null!;
    private BuffProxy _buffProxy = null!;
    private EquipmentDungeonManager? _manager;
    private int _dungeonId;

    /// <summary>The ground that the player's troop has to hold.</summary>
    public class HoldPositionInfo
    {
        public bool Enabled;
        public fix3 Center;

        /// <summary>Seconds allowed outside.</summary>
        public fix AlertTime;

        // Squares of half the width and half the depth.
        public fix RangeA2;
        public fix RangeB2;

        /// <summary>
        /// Whether the troop was inside in the previous frame; a change of it is what the scripts
        /// are told about.
        /// </summary>
        public bool StayInRange;
        /// <summary>
        /// Seconds spent outside since the troop last left, set back to zero when it returns.
        /// </summary>
        public fix AlertElapse;
    }

    public EquipmentDungeonManager Manager => _manager ??= new();
    public override long Power => Current?.Power ?? 0;
    public override int RobotId => Config.DefaultAI;
    protected override string ReentryText => "请先退出当前副本， 当前副本Id: " + Current?.Id;

    fix2? ICameraSetup.FrozenCameraPosition => Current is { FreezeCamera: true } dungeon ? dungeon.CameraPosition : null;
    /// <summary>
    /// The row has one camera size for two uses: FreezeCamera decides whether it is given out here
    /// or as CameraSizeOffset, and the other one is zero.
    /// </summary>
    fix ICameraSetup.FixedCameraSize => Current is { FreezeCamera: true } dungeon ? dungeon.CameraSize : fix.Zero;
    fix ICameraSetup.CameraSizeOffset => Current is { FreezeCamera: false } dungeon ? dungeon.CameraSize : fix.Zero;

    private TroopData? MyTroop => TroopsProxy.Manager.MyTroop;

    public override void Start()
    {
        base.Start();
        _soldierSpawner = RetrieveProxy<SoldierSpawnerProxy>();
        _monsterSpawner = RetrieveProxy<WildMonsterSpawnerProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        // This is enough to stop the watch, since SetHoldPositionInfo writes the other fields anew
        // whenever it turns it on.
        _holdPosition.Enabled = false;
        ClearRecords();
    }

    /// <summary>
    /// Kept for FindConfig; a message without a request leaves 0.
    /// </summary>
    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => _dungeonId = msgBody.Req?.DefId ?? 0;

    protected override EquipmentDungeonData? FindConfig() => Manager.GetDungeonConfig(_dungeonId);

    protected override void CreateTroops()
    {
        EquipmentDungeonData dungeon = Current!;
        MapData map = MapProxy.Manager.Current;
        if (dungeon.SoldierSpawnerId != 0)
            _soldierSpawner.SetSpawner(dungeon.SoldierSpawnerId);
        _safeAreaProxy.SetPoisonInfo(dungeon.Poison);
        _motionProxy.AddStaticCollider(map.Size, map.ColliderConfig);
        // Comes before the position limit, the held ground and the hero counts: they read MyTroop
        // and would silently do nothing without it.
        StageProxy.CreatePlayer(dungeon.InitialSoldiers, true, false);
        SetPositionConstraint(dungeon);
        _monsterSpawner.AddMonsterGroup(dungeon.MonsterGroups);
        if (dungeon.BuildingGroups != null)
            _buildingProxy.AddBuildingGroups(dungeon.BuildingGroups);
        SetHoldPositionInfo(dungeon);
        SetCaresMonster(dungeon);
        SetStarCondition();
    }

    private void SetPositionConstraint(EquipmentDungeonData dungeon)
    {
        // Only a frozen camera limits the troop; with one that follows, the row's
        // PositionConstraint goes unused.
        if (!dungeon.FreezeCamera || MyTroop is not { } troop)
            return;
        _restrictArea.Set(dungeon.CameraPosition, dungeon.PositionConstraint);
        troop.PositionConstraint = _restrictArea.Clamp;
    }

    private void SetHoldPositionInfo(EquipmentDungeonData dungeon)
    {
        if (dungeon.GetPassCondition(EquipmentDungeonData.PassConditionEnum.HoldPosition) is not { } condition || MyTroop is not { } troop)
            return;
        // Number(0) is the time to hold, which IsPass reads; 1 and 2 are the full width and depth,
        // and 3 is the seconds allowed outside. A width of 10 gives 5 * 5 = 25 for RangeA2.
        fix halfWidth = condition.Fix(1) * fix.Half;
        fix halfDepth = condition.Fix(2) * fix.Half;
        _holdPosition.Enabled = true;
        // The ground is centred on the spot where the troop stands at the start.
        _holdPosition.Center = troop.Position;
        _holdPosition.RangeA2 = halfWidth * halfWidth;
        _holdPosition.RangeB2 = halfDepth * halfDepth;
        _holdPosition.AlertTime = condition.Fix(3);
        _holdPosition.AlertElapse = fix.Zero;
        // Starts as inside, so that the first frame doesn't announce a return.
        _holdPosition.StayInRange = true;
    }

    /// <summary>
    /// Tests an ellipse and ignores height. With squares of 25 and 9, an offset of 3 in x and 2 in
    /// z gives 9/25 + 4/9 = 0.80 and is inside, while 4 and 2 give 1.08 and are outside. The
    /// squares are divisors, so neither may be zero.
    /// </summary>
    private bool IsStayInRange(TroopData troop)
    {
        fix3 offset = troop.Position - _holdPosition.Center;
        return offset.x * offset.x / _holdPosition.RangeA2 + offset.z * offset.z / _holdPosition.RangeB2 <= fix.One;
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (!IsEnabled || GameState.IsFinished)
            return;
        // Stands ahead of the return below, so that stars stay current in dungeons without ground
        // to hold.
        UpdateStar();
        if (!_holdPosition.Enabled || MyTroop is not { } troop)
            return;
        WatchPosition(IsStayInRange(troop), deltaTime);
        // Asked in each frame, because holding out is a matter of time that no event reports. Too
        // long outside ends the dungeon.
        CheckDungeonPass(_holdPosition.AlertTime < _holdPosition.AlertElapse);
    }

    /// <summary>The frame in which the troop leaves doesn't count yet.</summary>
    private void WatchPosition(bool isInside, fix deltaTime)
    {
        if (!isInside)
        {
            // With 1 second allowed and frames of 0.25, the first frame outside only warns, four
            // more reach 1.0, and the next one exceeds it, which ends the dungeon.
            if (_holdPosition.StayInRange)
                HostLuaBridge.EquipmentDungeonGoOutSafeRange();
            else
                _holdPosition.AlertElapse += deltaTime;
        }
        else if (!_holdPosition.StayInRange)
        {
            _holdPosition.AlertElapse = fix.Zero;
            HostLuaBridge.EquipmentDungeonBackToSafeRange();
        }
        // Written last, because the branches above compare with the previous frame.
        _holdPosition.StayInRange = isInside;
    }

    public override void RoleAddedToGroup(RoleData role)
    {
        if (Current is not { } dungeon)
            return;
        if (role.Group is TroopData)
            _buffProxy.AddBuffToTroop(role, dungeon.Buff);
        else
            _buffProxy.AddBuffToMonster(role, dungeon.MonsterBuff);
    }

    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public override bool IsHintMonster(int serialNumber) => IsGuideMonster(serialNumber);

    /// <summary>
    /// Also decides in RecordKillMonster whose death is noted. Without a dungeon or a list the
    /// answer is false.
    /// </summary>
    public bool IsGuideMonster(int serialNumber) => Current?.GuideMonster is { } monsters && Array.IndexOf(monsters, serialNumber) >= 0;

    /// <summary>
    /// The death of the player's own troop ends the dungeon; that of another troop only tests
    /// whether it is passed.
    /// </summary>
    public override void TroopDie(TroopData troop) => CheckDungeonPass(troop.IsMine);

    /// <summary>
    /// Running out of time can still be a pass, for instance when a monster only had to stay alive.
    /// </summary>
    public override void TimeUp() => CheckDungeonPass(true);

    /// <summary>
    /// isWin isn't read, since the pass conditions alone decide the result.
    /// </summary>
    protected override void GameOver(bool isWin) => CheckDungeonPass(true);

    public override void FillPlayerState(ObjectPool<CsPlayerState> list) => MyTroop?.FillState(list.Add());
}

using CSCommon.MysteryLand.Data;
using Protocol;

namespace CSCommon.MysteryLand;

/// <summary>
/// A rift: everybody against everybody for the loot that its monsters carry. Where the boss fell an exit opens; whoever
/// leaves by it keeps what he has.
/// </summary>
public partial class MysteryLandProxy(GameFacade facade) : BattleModeProxy<MysteryLandProxy.Rift>(facade)
{
    private const int StyleDraws = 10;

    private SoldierSpawnerProxy _soldierSpawner = null!;
    private BoxProxy _boxProxy = null!;
    private SafeAreaProxy _safeAreaProxy = null!;
    private MotionProxy _motionProxy = null!;
    private SeasonStageProxy _seasonStageProxy = null!;
    private PropProxy _propProxy = null!;
    private StageFurnisher _furnisher = null!;
    private MysteryLandManager? _manager;
    private int _stageId;
    private int _star;
    private bool _isTeamMode;

    /// <summary>Factor on the standard power.</summary>
    private fix _difficult;

    private long _stagePower;

    /// <summary>Factor on the hit points and the damage of the robots' units.</summary>
    private fix _propertyFactor;

    private bool _hasTransport;
    private fix3 _transportCenter;
    private bool _isEnterRetreatArea;
    private bool _isConfirmExitDungeon;

    /// <summary>The stage of a battle with the place and the feature drawn for it.</summary>
    public sealed record Rift(MysteryLandData Stage, StageStyleData Style, StageFeatureData Feature) : IBattleConfig
    {
        public fix Time => Stage.Time;
        public int MapId => Style.MapId;
    }

    public MysteryLandManager Manager => _manager ??= new();
    public override StageStyleData? StageStyle => Current?.Style;
    public override StageFeatureData? StageFeature => Current?.Feature;
    public override fix PowerScaling => Current?.Stage.PowerScaling ?? fix.One;
    public override long Power => _stagePower;
    public override int RobotId => Current?.Stage.RobotId ?? 0;
    public override bool KeepsStatistics => false;
    public override int MaxSoldiers => _soldierSpawner.MaxSoldiersByTroops;
    protected override string ReentryText => "请先退出当前关卡， 当前关卡Id: " + Current?.Stage.Id;

    private List<TroopData> Troops => TroopsProxy.Manager.Troops;
    private int MyCamp => TroopsProxy.Manager.MyTroop?.Camp ?? 0;

    public override void Start()
    {
        base.Start();
        _soldierSpawner = RetrieveProxy<SoldierSpawnerProxy>();
        _boxProxy = RetrieveProxy<BoxProxy>();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
        _seasonStageProxy = RetrieveProxy<SeasonStageProxy>();
        _propProxy = RetrieveProxy<PropProxy>();
        _furnisher = new(this);
    }

    public override void Clear()
    {
        base.Clear();
        _star = 0;
        _isTeamMode = false;
        _difficult = _propertyFactor = fix.Zero;
        _stagePower = 0;
        _hasTransport = _isEnterRetreatArea = _isConfirmExitDungeon = false;
        _transportCenter = fix3.zero;
        ClearLoot();
        ClearResult();
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        CsPworldEnterReq request = msgBody.Req ?? new();
        ClearResult();
        _star = msgBody.Star;
        _stageId = request.DefId;
        _difficult = (msgBody.FightChg != 0 ? msgBody.FightChg : msgBody.OpenDiffFactor) / Properties.Scale;
        _isTeamMode = request.TeammateCnt > 1;
        if (msgBody.ChallengeRifts == null)
            Log.Error("大秘境没有填充协议msgBody.ChallengeRifts，这将导致大秘境没有掉落");
        MiscConfig.Get(255, 0, out fix weight);
        _propertyFactor = fix.One + (msgBody.ChallengeRifts?.AiFactor ?? 0) / Properties.Scale * weight;
        SetLoots(msgBody.ChallengeRifts);
    }

    protected override Rift? FindConfig()
    {
        if (Manager.GetStageConfig(_stageId) is not { } stage)
            return null;
        int style = 0;
        StageStyleData? place = null;
        // Teams avoid the city at night.
        for (int draw = 0; draw < StyleDraws && (draw == 0 || (_isTeamMode && place is { IsNightCity: true })); draw++)
        {
            style = Random.NextInt(0, stage.StageStyle.Length);
            place = Manager.GetStageStyle(IdAt(stage.StageStyle, style));
        }
        int feature = Random.NextInt(0, stage.StageFeature.Length);
        StageFeatureData? drawnFeature = Manager.GetStageFeature(IdAt(stage.StageFeature, feature));
        HostLuaBridge.SetStageStyleAndFeature(style, feature);
        return place == null || drawnFeature == null ? null : new(stage, place, drawnFeature);
    }

    private static int IdAt(int[] ids, int index) => (uint)index < (uint)ids.Length ? ids[index] : 0;

    protected override void CreateTroops()
    {
        (MysteryLandData stage, StageStyleData style, StageFeatureData feature) = Current!;
        MapData map = MapProxy.Manager.Current;
        _soldierSpawner.SetSpawner(feature.SoldierSpawnerId != 0 ? feature.SoldierSpawnerId : stage.SoldierSpawnerId);
        _boxProxy.SetSpawner(feature.BoxSpawnerId != 0 ? feature.BoxSpawnerId : stage.BoxSpawnerId);
        _safeAreaProxy.SetPoisonInfo(style.Poison);
        _motionProxy.AddStaticCollider(map.Size, map.ColliderConfig);
        StageProxy.CreatePlayer(StageProxy.OwnInitialSoldiers, true, false);
        _stagePower = MathUtils.ScalePower(stage.GetStandardPower(_star), _difficult);
        CreateRobot(stage);
        if (_isTeamMode)
            StageProxy.CreateTeam(false);
        _furnisher.AddMonster(style, feature);
        _furnisher.AddBuilding(style, feature);
        _furnisher.SpawnInitialSoldiers(style, map);
    }

    // The difficulty counts for the monsters only.
    private void CreateRobot(MysteryLandData stage)
    {
        int count = stage.RobotCount == 0 ? 0 : StageProxy.GetRobotCount(stage.RobotCount);
        if (count <= 0)
            return;
        List<long>? powers = _seasonStageProxy.GetRobotsPower(count, stage.GetStandardPower(_star), stage.PowerOffset, 0, 0, out _);
        StageProxy.CreateRobot(stage.RobotId, powers, StageProxy.OwnInitialSoldiers);
    }

    /// <summary>The server makes the units of robots stronger, also of those that stand in for a player.</summary>
    public override void ScaleBaseProperty(RoleData role)
    {
        if (!IsEnabled || role.Group is not TroopData troop || !(troop.IsRobot || troop.OnlineState == PworldPlayerState.PpsRobot))
            return;
        role.BaseAttribute.MaxHp *= _propertyFactor;
        role.BaseAttribute.Damage *= _propertyFactor;
    }

    public override bool IsHintMonster(int serialNumber) => StageFurnisher.IsHintMonster(StageStyle, StageFeature, serialNumber);

    /// <summary>The exit opens where a boss falls; with the next boss it moves there.</summary>
    public override void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (!IsEnabled || monster.Category != MonsterData.MonsterEnum.Boss)
            return;
        _hasTransport = true;
        _transportCenter = monster.Position;
        DispatchEvent(MEventType.ShowMysteryLandTransport, _transportCenter.ToFloatVec());
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished || !IsEnabled || !_hasTransport || TroopsProxy.Manager.MyTroop is not { IsDead: false } troop)
            return;
        fix dx = troop.Position.x - _transportCenter.x;
        fix dz = troop.Position.z - _transportCenter.z;
        bool isInside = dx * dx + dz * dz <= troop.PickUpRadiusSq;
        if (isInside == _isEnterRetreatArea)
            return;
        _isEnterRetreatArea = isInside;
        if (isInside)
            HostLuaBridge.ShowExitDungeonTips();
        else
            HostLuaBridge.HideExitDungeonTips();
    }

    /// <summary>Where the troop stands isn't asked: it may have moved on while the input travelled.</summary>
    public override void ConfirmExitDungeon(TroopData troop)
    {
        if (!_hasTransport)
            return;
        if (troop.IsMine)
            _isConfirmExitDungeon = true;
        DispatchEvent(MEventType.ShowMysteryLandCrossEffect);
        TakeAllLoots(troop);
        TroopsProxy.RemoveAliveTroop(troop);
        TroopDie(troop);
        HostLuaBridge.TroopDie(troop, null);
    }
}

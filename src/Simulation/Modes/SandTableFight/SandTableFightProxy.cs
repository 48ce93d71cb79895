using Protocol;

namespace CSCommon.SandTableFight;

/// <summary>The fight for a city of the strategic map, against a player or against robots that hold it.</summary>
public partial class SandTableFightProxy(GameFacade facade) : CarriedBattleProxy(facade)
{
    private const int RobotTroops = 3;
    private const int SoldiersMisc = 259;

    private SandTableFightManager? _manager;
    private Gifts? _attacker;
    private Gifts? _defender;
    private RepeatedField<CsPworldClanCityHero>? _robotHeroRecorders;
    private SandTableRobotData? _robot;
    private CsPworldLeaveSandbox _csLeave = new();
    private int _aiDefId;
    private int _initialSoldiers;

    public SandTableFightManager Manager => _manager ??= new();

    public override RepeatedField<CsPworldClanCityHero>? RobotHeroRecorders => _robotHeroRecorders;

    protected override string ReentryText => "请先退出当前副本";
    protected override bool HealthInThousandths => true;
    protected override int Soldiers => _initialSoldiers;
    protected override CsPworldClanSmashPworldState AtkStates => _csLeave.AtkStates ??= new();
    protected override CsPworldClanSmashPworldState DefStates => _csLeave.DefStates ??= new();

    /// <summary>Of a robot defender the server counts the robots to draw from.</summary>
    protected override int EnemyLineupCount => _robot?.RobotId?.Length ?? base.EnemyLineupCount;

    public override void Clear()
    {
        base.Clear();
        _attacker = _defender = null;
        _robotHeroRecorders = null;
        _robot = null;
        _aiDefId = 0;
        _startOfHeroes.Clear();
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        CsSandboxEnterRes sandbox = msgBody.Sandbox ?? new();
        _attacker = new(Manager.GetPropertyConfig(sandbox.AtkEnergy), sandbox.AtkBuffs);
        _defender = new(Manager.GetPropertyConfig(sandbox.DefEnergy), sandbox.DefBuffs);
        _robotHeroRecorders = sandbox.NpcHeroInfo;
        _aiDefId = msgBody.Req?.AidefId ?? 0;
        _csLeave = new()
        {
            AtkStates = sandbox.States.Count > 0 ? sandbox.States[0] : null,
            DefStates = sandbox.States.Count > 1 ? sandbox.States[1] : null,
        };
        MiscConfig.Get(SoldiersMisc, 0, out _initialSoldiers);
    }

    protected override DuelPlusProxy.DuelConfig FindConfig()
    {
        _robot = _aiDefId == 0 ? null : Manager.GetRobotConfig(_aiDefId);
        return DuelPlusProxy.CreateConfig(1);
    }

    protected override void CreateEnemies()
    {
        if (_robot == null)
        {
            base.CreateEnemies();
            return;
        }
        if (_robot.RobotId is not { Length: > 0 })
            return;
        int robotId = _robot.RobotId[Random.NextInt(0, _robot.RobotId.Length)];
        var robotName = new RobotNameData(_robot.ShownName, "", _robot.HeadId);
        for (int i = 0; i < RobotTroops; i++)
        {
            TroopData? troop = CreateRobot(
                robotName, Config.RedCamp, robotId, _robot.Power, EnemySpawnPoint(i), SouthwardRotation, Soldiers, i);
            if (troop != null)
                EnemyTroops.Add(troop);
        }
    }

    protected override Gifts? GiftsOf(RoleData role) => role.Group?.Camp == Config.BlueCamp ? _attacker : _defender;

    public override fix ScaleAnger(HeroData hero, fix anger) =>
        IsEnabled && GiftsOf(hero)?.Strength is SandTableFightPropertyData morale ? anger * morale.Anger : anger;

    public override int RecoveryHp(HeroData hero, int health) => fix.FloorToInt(MathUtils.Convert(health) * hero.MaxHp);
}

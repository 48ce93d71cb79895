using Protocol;

namespace CSCommon.Role;

/// <summary>Adds, moves, kills and removes units, and tells the views about it by events.</summary>
public partial class RoleProxy : Proxy
{
    /// <summary>Seconds for which the dead stay on the field.</summary>
    private static readonly fix BodyTime = fix.One;

    private readonly List<RoleData> _bodyList = [];
    private AngerReleaser? _angerReleaser;
    private MotionProxy _motion = null!;
    private StageProxy _stage = null!;
    private SkillProxy _skill = null!;
    private FightProxy _fight = null!;
    private MapProxy _map = null!;
    private RogueProxy _rogue = null!;
    private WildMonsterProxy _wildMonster = null!;

    public RoleProxy(GameFacade facade) : base(facade) => Manager = new RoleManager(facade);

    public RoleManager Manager { get; }
    public HpRegenerator HpRegenerator { get; private set; } = null!;
    public AngerRegenerator AngerRegenerator { get; private set; } = null!;
    public SummonedHeroManager summonedHeroManager { get; private set; } = null!;
    public AngerReleaser AngerReleaser => _angerReleaser ??= new AngerReleaser(_skill);

    public override void Start()
    {
        _motion = RetrieveProxy<MotionProxy>();
        _stage = RetrieveProxy<StageProxy>();
        _skill = RetrieveProxy<SkillProxy>();
        _fight = RetrieveProxy<FightProxy>();
        _map = RetrieveProxy<MapProxy>();
        _rogue = RetrieveProxy<RogueProxy>();
        _wildMonster = RetrieveProxy<WildMonsterProxy>();
        HpRegenerator = new HpRegenerator(this);
        AngerRegenerator = new AngerRegenerator(this);
        summonedHeroManager = new SummonedHeroManager(this);
        ReadPowerFactors();
        ReadSpeeds();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;
        HpRegenerator.Update(deltaTime);
        AngerRegenerator.Update(deltaTime);
        _angerReleaser?.Update(deltaTime);
        summonedHeroManager.Update(deltaTime);
        RemoveBody();
    }

    public override void Clear()
    {
        _bodyList.Clear();
        Manager.Clear();
        HpRegenerator.Clear();
        AngerRegenerator.Clear();
        _angerReleaser?.Clear();
        summonedHeroManager.Clear();
        _stuckDetectionDict.Clear();
    }

    /// <summary>The unit stops, and lies on the field for a while unless it goes at once.</summary>
    public void RoleDie(RoleData role, bool removeImmediate)
    {
        role.DeathTime = _stage.Time;
        _fight.StopFight(role);
        StopMove(role, false);
        role.ClearTarget();
        if (removeImmediate)
        {
            RemoveRole(role);
            return;
        }
        _bodyList.Add(role);
        DispatchEvent(MEventType.RoleDie, role);
    }

    public void RemoveBody()
    {
        for (int i = _bodyList.Count - 1; i >= 0; i--)
        {
            RoleData body = _bodyList[i];
            if (_stage.Time - body.DeathTime < BodyTime)
                continue;
            _bodyList.RemoveAt(i);
            RemoveRole(body);
        }
    }

    /// <summary>Takes a unit from the field. Leaders stay registered: what they left behind still acts in their name.</summary>
    public void RemoveRole(RoleData role)
    {
        ClearRoleStuckData(role);
        _bodyList.Remove(role);
        summonedHeroManager.TryRemoveSummonedUnit(role);
        StopMove(role, false);
        DispatchEvent(MEventType.RemoveRoleFromMap, role);
        if (!role.IsLeader)
            Unregister(role);
    }

    /// <summary>Takes a living leader out of the battle, with its mercenary. A dead one stays registered, and its abilities go on.</summary>
    public void RemoveLeader(RoleData role)
    {
        if (role.IsDead)
            return;
        _stage.Mode.RemoveRole(role);
        summonedHeroManager.TryRemoveSummonedUnit(role);
        if (_bodyList.Remove(role))
            DispatchEvent(MEventType.RemoveRoleFromMap, role);
        Unregister(role);
        if ((role as HeroData)?.Mercenary is { } mercenary)
            Unregister(mercenary);
    }

    /// <summary>Who comes back, or is built anew, learns anew: else what the fallen knew would add up over their lives.</summary>
    public void ForgetFallen(uint groupId)
    {
        foreach (RoleData role in Manager.RoleDic.Values)
        {
            if (!role.IsDead || role.Group?.Id != groupId)
                continue;
            _skill.Forget(role);
            _rogue.Forget(role);
        }
    }

    /// <summary>The unit takes part no more, nor does what acts in its name.</summary>
    public void Unregister(RoleData role)
    {
        _skill.Forget(role);
        _rogue.Forget(role);
        role.Grid?.Clear(role);
        Manager.RemoveRole(role, _stage.Mode.ReusesUnits);
    }
}

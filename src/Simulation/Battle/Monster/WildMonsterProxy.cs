using Protocol;

namespace CSCommon.WildMonster;

/// <summary>Owns the monster groups from their birth until they are taken off the field.</summary>
public partial class WildMonsterProxy(GameFacade facade) : Proxy(facade)
{
    private const int NoCamp = -1;

    /// <summary>Seconds for which a dead group stays registered.</summary>
    private static readonly fix DeadTime = fix.One;

    private GroupAdapterProxy _groupAdapterProxy = null!;
    private RoleProxy _roleProxy = null!;
    private MotionProxy _motionProxy = null!;
    private StageProxy _stageProxy = null!;
    private SafeAreaProxy _safeAreaProxy = null!;
    private BuffProxy _buffProxy = null!;
    private WildMonsterGroupAIProxy _groupAI = null!;
    private WildMonsterAIProxy _wildMonsterAIProxy = null!;
    private WildMonsterSpawnerProxy _monsterSpawner = null!;
    private BuildingProxy _buildingProxy = null!;
    private MapProxy _mapProxy = null!;
    private PassiveImpactProxy _passiveImpactProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private EffectProxy _effectProxy = null!;
    private RogueProxy _rogueProxy = null!;
    private FightProxy _fightProxy = null!;
    private SkillProxy _skillProxy = null!;

    private WildMonsterManager? _manager;
    private SummonHandle _summonHandle = null!;
    private readonly List<MonsterGroupData> _tmpGroups = [];

    // Monsters that go when little time is left, in the order they came.
    private readonly List<MonsterData> _recycle = [];

    // The camp of all groups whose rows name none.
    private int _camp = NoCamp;
    private bool _noMonster = true;

    public WildMonsterManager Manager
    {
        get => _manager ??= new WildMonsterManager();
        set => _manager = value;
    }

    public override void Start()
    {
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
        _groupAI = RetrieveProxy<WildMonsterGroupAIProxy>();
        _wildMonsterAIProxy = RetrieveProxy<WildMonsterAIProxy>();
        _monsterSpawner = RetrieveProxy<WildMonsterSpawnerProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _mapProxy = RetrieveProxy<MapProxy>();
        _passiveImpactProxy = RetrieveProxy<PassiveImpactProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
        _rogueProxy = RetrieveProxy<RogueProxy>();
        _fightProxy = RetrieveProxy<FightProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _summonHandle = new SummonHandle(this);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (_noMonster || GameState.IsFinished)
            return;
        Land();
        RecycleMonster();
        _tmpGroups.AddRange(Manager.Groups);
        for (int i = 0; i < _tmpGroups.Count; i++)
        {
            MonsterGroupData group = _tmpGroups[i];
            if (group.IsDead)
                RemoveDeadGroup(group);
            else if (!group.IsStun && !group.IsDisableControl && !group.IsStatic && !group.IsAttacking)
                _groupAdapterProxy.FollowFormation(group, deltaTime);
        }
        _tmpGroups.Clear();
        _summonHandle.Update(deltaTime);
    }

    public override void Clear()
    {
        Manager.Clear();
        _camp = NoCamp;
        _noMonster = true;
        _tmpGroups.Clear();
        _recycle.Clear();
        _summonHandle.Clear();
        _summonInfoMap.Clear();
        _flights.Clear();
    }

    public void OnGameStageChanged(TowerDefenceLogic.GameStage stage) => _summonHandle.OnGameStageChanged(stage);

    /// <summary>The groups whose middle lies in a circle.</summary>
    public List<MonsterGroupData> GetGroupsInRange(fix3 position, fix radius)
    {
        List<MonsterGroupData> found = [];
        fix reach = radius * radius;
        foreach (MonsterGroupData group in Manager.Groups)
        {
            if ((group.Position - position).fastLengthSquared <= reach)
                found.Add(group);
        }
        return found;
    }

    private void RemoveDeadGroup(MonsterGroupData group)
    {
        if (_stageProxy.Time - group.DeathTime >= DeadTime)
            RemoveMonsterGroup(group);
    }

    /// <summary>Takes a group out of the battle, with all that still live.</summary>
    public void RemoveMonsterGroup(MonsterGroupData group)
    {
        for (int i = 0; i < group.Leaders.Count; i++)
            _roleProxy.RemoveRole(group.Leaders[i]);
        for (int i = 0; i < group.Followers.Count; i++)
            _roleProxy.RemoveRole(group.Followers[i]);
        _flights.RemoveAll(flight => flight.Group == group);
        for (int i = 0; i < group.MonsterLeader.Count; i++)
            _roleProxy.RemoveLeader(group.MonsterLeader[i]);
        _groupAdapterProxy.RemoveGroup(group);
        _buffProxy.RemoveBuff(group.Id);
        _safeAreaProxy.RemoveGroup(group);
        StopMove(group);
        _groupAI.RemoveAI(group);
        _wildMonsterAIProxy.RemoveGroup(group);
        Manager.RemoveMonsterGroup(group);
    }
}

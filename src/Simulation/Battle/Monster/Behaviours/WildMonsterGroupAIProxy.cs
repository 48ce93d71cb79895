/*
 * Keeps one behaviour for each thinking group and updates them in order of group id until the
 * battle is finished. AddAI takes a behaviour from the pool of the group's attack mode,
 * initialises it and puts it into the sorted list; RemoveAI gives it back. Lookups, such as the
 * one that passes on a hit, are binary searches over the owners' ids, so each listed behaviour
 * must have its owner and the list must stay sorted.
 */
using Protocol;
using AttackMode = CSCommon.WildMonster.Data.MonsterGroupConfig.AttackModeEnum;

namespace CSCommon.WildMonsterGroupAI;

/// <summary>Gives each monster group the behaviour that its row asks for.</summary>
public class WildMonsterGroupAIProxy(GameFacade facade) : Proxy(facade)
{
    // By group id, rising: the order in which they think.
    private readonly List<BehaviourBase> _groupAI = [];

    // By attack mode. Behaviours serve again, and some of what they knew is part of the battle.
    private ObjectPool<BehaviourBase>[] _pools = [];
    private WildMonsterProxy _wildMonsterProxy = null!;

    public override void Start()
    {
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
        // The position is the attack mode's number, from None = 0 to Spring = 8. A new mode needs
        // its pool at the matching place, or groups get the wrong behaviour.
        _pools =
        [
            new(() => new NoAttackBehaviour(this)),
            new(() => new ActiveBehaviour(this)),
            new(() => new PassiveBehaviour(this)),
            new(() => new HateAttackBehaviour(this)),
            new(() => new SummonBehaviour(this)),
            new(() => new TeleportBehaviour(this)),
            new(() => new AddBuffBehaviour(this)),
            new(() => new ReleaseSkillBehaviour(this)),
            new(() => new SpringBehaviour(this)),
        ];
    }

    public override void Clear()
    {
        foreach (ObjectPool<BehaviourBase> pool in _pools)
            pool.Reset();
        _groupAI.Clear();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;
        for (int i = 0; i < _groupAI.Count; i++)
            _groupAI[i].Update(deltaTime);
    }

    /// <summary>A group that neither attacks nor walks needs none.</summary>
    public void AddAI(MonsterGroupData group)
    {
        MonsterGroupConfig config = group.Config;
        if (config is { AttackMode: AttackMode.None, ActionType: MonsterGroupConfig.ActionTypeEnum.None })
            return;
        if (AddBehaviour(config.AttackMode) is not { } behaviour)
            return;
        // Comes before the insertion, because PlaceOf reads the owner of listed behaviours, and
        // before the summoner or the wave's setting is handed over.
        behaviour.Init(group);
        if (behaviour is SummonBehaviour summon
            && _wildMonsterProxy.TryGetSummonInfo(group.Id, out RoleData? summoner, out _, out _, out fix guardRadius))
        {
            summon.InitAsSummon(summoner, guardRadius);
        }
        else if (behaviour is HateAttackBehaviour hate)
        {
            hate.SetContinueAttack(config.ContinueAttack);
        }
        int place = PlaceOf(group);
        if (place < 0)
            _groupAI.Insert(~place, behaviour);
        else
            _groupAI[place] = behaviour;
    }

    public void RemoveAI(MonsterGroupData group)
    {
        int place = PlaceOf(group);
        if (place < 0)
            return;
        BehaviourBase behaviour = _groupAI[place];
        // The place found above is used to the end: Stop may clear the owner, as SummonBehaviour's
        // does, and a search that met such an entry would fail.
        RemoveBehaviour(behaviour);
        behaviour.Stop();
        _groupAI.RemoveAt(place);
    }

    /// <summary>A troop has hit a unit of the group.</summary>
    public void HitMonster(GroupData? attacker, GroupData? target)
    {
        // Hits by stealthy troops provoke nobody, and neither do hits on groups without a
        // behaviour.
        if (attacker is { IsStealth: false } && target is MonsterGroupData group && TryGetAI(group, out BehaviourBase? behaviour))
            behaviour.SomeBoydHitMe(attacker);
    }

    public bool TryGetAI(MonsterGroupData group, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out BehaviourBase? behaviour)
    {
        int place = PlaceOf(group);
        behaviour = place < 0 ? null : _groupAI[place];
        return behaviour != null;
    }

    /// <summary>None for an unknown mode.</summary>
    public BehaviourBase? AddBehaviour(AttackMode attackMode) => PoolOf(attackMode)?.Add();

    public void RemoveBehaviour(BehaviourBase behaviour) => PoolOf(behaviour.AttackMode)?.Remove(behaviour);

    /// <summary>
    /// The unsigned comparison rejects numbers that are too large and negative ones at once: -1
    /// becomes 4294967295. Before Start there are no pools, so the answer is null.
    /// </summary>
    private ObjectPool<BehaviourBase>? PoolOf(AttackMode mode) => (uint)mode < (uint)_pools.Length ? _pools[(int)mode] : null;

    // The group's place, or the complement of the place that it would take.
    private int PlaceOf(MonsterGroupData group)
    {
        int low = 0;
        int high = _groupAI.Count - 1;
        while (low <= high)
        {
            int middle = (low + high) / 2;
            int order = _groupAI[middle].Owner.Id.CompareTo(group.Id);
            if (order == 0)
                return middle;
            if (order < 0)
                low = middle + 1;
            else
                high = middle - 1;
        }
        // The complement is negative even for place 0, which tells a miss from a hit. With ids 3,
        // 7 and 9, group 8 ends with low = 2 and returns -3; AddAI turns that back into 2 and
        // inserts it before 9.
        return ~low;
    }
}

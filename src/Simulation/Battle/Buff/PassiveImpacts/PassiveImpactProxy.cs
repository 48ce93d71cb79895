/*
 * Finds the passive effects of a group that answer an event and sets them off. All TestTrigger
 * overloads end in the longest one, which filters the effects registered for the trigger, collects
 * those that pass and only then runs DoImpact on each. Start must have fetched the other proxies
 * before any effect runs. The filter methods set nothing off: they read attributes, sums and
 * immunities out of lists of effects that the caller holds. Lists are borrowed from pools because
 * an effect can fire further triggers while the outer call is still looping.
 */
namespace CSCommon.PassiveImpact;

/// <summary>
/// Whoever lets something happen to a unit tells it here, and the passive effects of the unit's group fire. All effects
/// are tested before the first of them does anything; what they do may let others fire in turn.
/// </summary>
public partial class PassiveImpactProxy(GameFacade facade) : Proxy(facade)
{
    private readonly ListPool<PassiveImpactData> _impactListPool = new();
    private readonly ListPool<RoleData> _roleListPool = new();
    private readonly Properties _property = new();
    private readonly ChainLimit _chain = new("The passive effect");
    private PassiveImpactManager? _manager;
    private BuffProxy _buffProxy = null!;
    private SoldierSpawnerProxy _soldierSpawner = null!;
    private SkillProxy _skillProxy = null!;
    private FightProxy _fightProxy = null!;
    private StageProxy _stageProxy = null!;
    private RoleProxy _roleProxy = null!;
    private UnitsAIProxy _unitsAIProxy = null!;
    private EffectProxy _effectProxy = null!;
    private BulletProxy _bulletProxy = null!;
    private BuildingProxy _buildingProxy = null!;
    private MapProxy _mapProxy = null!;

    /// <summary>Stays from battle to battle, for it holds the table.</summary>
    public PassiveImpactManager Manager => _manager ??= new PassiveImpactManager(RogueHooks);

    public override void Start()
    {
        _buffProxy = RetrieveProxy<BuffProxy>();
        _soldierSpawner = RetrieveProxy<SoldierSpawnerProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _fightProxy = RetrieveProxy<FightProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _unitsAIProxy = RetrieveProxy<UnitsAIProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
        _bulletProxy = RetrieveProxy<BulletProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _mapProxy = RetrieveProxy<MapProxy>();
    }

    public override void EnterFrame(fix deltaTime, Protocol.CsFrame frame) => Manager.FreeEnded();

    /// <summary>
    /// Empties the manager but keeps it, and does not create one if none was needed so far.
    /// </summary>
    public override void Clear()
    {
        _manager?.Clear();
        _chain.Clear();
        _impactListPool.Reset();
        _roleListPool.Reset();
    }

    public void TestTrigger(
        GroupData? group, RoleData? role, RoleData? target, PassiveImpactData.TriggerEnum trigger, int triggerId = 0) =>
        TestTrigger(group, role, target, null, null, trigger, null, triggerId);

    /// <summary>Adds the effects that fired to the list.</summary>
    /// <returns>Whether any did.</returns>
    public bool TestTrigger(
        GroupData? group, RoleData? role, RoleData? target, PassiveImpactData.TriggerEnum trigger, List<PassiveImpactData> result, int triggerId) =>
        TestTrigger(group, role, target, null, null, trigger, result, triggerId);

    /// <summary>
    /// The buff's owner is the unit of the event and also supplies the group, so a buff without an
    /// owner fires nothing.
    /// </summary>
    public bool TestTrigger(BuffData buff, PassiveImpactData.TriggerEnum trigger, List<PassiveImpactData>? result) =>
        buff.OwnerRole is { } owner && TestTrigger(owner.Group, owner, null, buff, null, trigger, result, 0);

    public bool TestTrigger(BulletData bullet, PassiveImpactData.TriggerEnum trigger) =>
        TestTrigger(bullet.Owner.Group, bullet.Owner, bullet.Target, null, bullet, trigger, null, 0);

    /// <param name="role">The unit that it happened to.</param>
    /// <param name="target">The other unit.</param>
    /// <param name="triggerId">The skill behind it; 0 when there is none.</param>
    public bool TestTrigger(
        GroupData? group, RoleData? role, RoleData? target, BuffData? buff, BulletData? bullet,
        PassiveImpactData.TriggerEnum trigger, List<PassiveImpactData>? result, int triggerId)
    {
        // A missing group and a dead one are treated alike: nothing is tested or counted.
        if (group is not { IsDead: false } || Manager.GetPassiveImpact(group) is not { } triggers
            || !triggers.TryGetValue(trigger, out List<PassiveImpactData>? impacts))
        {
            return false;
        }

        List<PassiveImpactData> passed = _impactListPool.Create();
        // Some events name only the other unit; source, cooldown and TriggerRole then go by that
        // one.
        RoleData? eventRole = role ?? target;
        for (int i = 0; i < impacts.Count; i++)
        {
            PassiveImpactData impact = impacts[i];
            if (!CheckTriggerTargetId(impact, buff, bullet, triggerId) || !CheckSource(impact, eventRole))
                continue;
            // Counted before cooldown, conditions and probability, so an event that one of these
            // turns down still counts towards the record.
            IncreaseRecord(impact, group);
            // The order matters: chance comes last, so only effects that have passed everything
            // else ask Random. Moving it forward would change the sequence of random numbers.
            if (!CheckCooldown(impact, eventRole) || !CheckConditions(impact, group, role, target, buff)
                || !Random.TestProbability(impact.Probability))
            {
                continue;
            }
            // This becomes the acting role in DoImpact: the unit of the event, or else the
            // effect's owner. It is stored on the effect, not in the list.
            impact.TriggerRole = impact.TriggerRoleAsSource ? eventRole : impact.Owner;
            passed.Add(impact);
        }
        for (int i = 0; i < passed.Count; i++)
        {
            // Comes before the chain test, so the record is cleared even if the effect is then
            // held back.
            ClearRecord(passed[i]);
            // Begin can refuse, which keeps effects that set each other off from running on
            // without limit. A refused effect skips End as well, for End must match only a Begin
            // that succeeded.
            if (!_chain.Begin(passed[i].Id))
                continue;
            try
            {
                DoImpact(group, passed[i].TriggerRole, target, buff, bullet, passed[i]);
            }
            finally
            {
                _chain.End();
            }
        }
        bool any = passed.Count > 0;
        // Appended after the effects have run, to whatever the list already holds. It includes
        // effects that the chain limit held back, and so does the return value.
        result?.AddRange(passed);
        _impactListPool.Release(passed);
        return any;
    }

    /// <summary>The attributes that the effects add for that kind of target. Good until the next call.</summary>
    public Properties? FilterProperty(List<PassiveImpactData>? impacts, PassiveImpactData.TargetEnum target)
    {
        if (impacts is not { Count: > 0 })
            return null;
        _property.Clear();
        bool found = false;
        for (int i = 0; i < impacts.Count; i++)
        {
            if (impacts[i].Target != target || impacts[i].ImpactList is not { } list)
                continue;
            foreach (PassiveImpactData.ImpactInfo info in list)
            {
                if (info.Type != PassiveImpactData.ImpactEnum.AddProperty || info.Count < 2 || !Properties.IsValid((Properties.Property)info.Int(0)))
                    continue;
                // Amounts for the same attribute add up: 0.1 from one effect and 0.2 from another
                // give 0.3. The null returned when nothing was found spares the caller a look into
                // an empty set.
                _property[(Properties.Property)info.Int(0)] += info.Value![1];
                found = true;
            }
        }
        return found ? _property : null;
    }

    /// <summary>The sum of the first numbers of all impacts of the kind.</summary>
    /// <param name="values">The numbers of the first of them, or of the last that has two.</param>
    public fix FilterImpact(List<PassiveImpactData> impacts, PassiveImpactData.ImpactEnum kind, out fix[]? values)
    {
        values = null;
        fix sum = fix.Zero;
        for (int i = 0; i < impacts.Count; i++)
        {
            if (impacts[i].ImpactList is not { } list)
                continue;
            foreach (PassiveImpactData.ImpactInfo info in list)
            {
                if (info.Type != kind || info.Value == null)
                    continue;
                // With 5, then 3 and 7, then 2, the sum is 10 and the values are 3 and 7. The
                // array is passed on without a copy, so treat it as read-only. Every array of the
                // kind must hold at least one number.
                if (values == null || info.Value.Length == 2)
                    values = info.Value;
                sum += info.Value[0];
            }
        }
        return sum;
    }

    /// <summary>Whether one of the effects keeps off buffs of the kind.</summary>
    public static bool IsImmunityBuff(List<PassiveImpactData> impacts, int category)
    {
        for (int i = 0; i < impacts.Count; i++)
        {
            if (impacts[i].ImpactList is not { } list)
                continue;
            foreach (PassiveImpactData.ImpactInfo info in list)
            {
                // Only the first number is compared, so keeping off several categories takes one
                // impact for each.
                if (info is { Type: PassiveImpactData.ImpactEnum.ImmunityBuff, Count: > 0 } && info.Int(0) == category)
                    return true;
            }
        }
        return false;
    }
}

/*
 * Buffs the leaders of enemy groups that touch a placed item. The base class's Update calls Work,
 * which spends a use through Use, and that hands the touched groups to Act. The item's own leader
 * is kept in the Death state from Init until Destroy.
 */
using UnitState = CSCommon.Role.Data.StateEnum;

namespace CSCommon.WildMonsterGroupAI;

/// <summary>Puts a buff on the leaders of those who touch it.</summary>
public class AddBuffBehaviour(WildMonsterGroupAIProxy proxy) : PlacedItemBehaviour(proxy)
{
    private readonly BuffProxy _buffProxy = proxy.RetrieveProxy<BuffProxy>();
    private int _buffId = 1;
    private int _buffLevel = 1;

    protected override FightCalculator.DamageType EndDamage => FightCalculator.DamageType.Skill;

    /// <summary>Who counts as dead is no target.</summary>
    public override void Init(MonsterGroupData owner)
    {
        base.Init(owner);
        if (owner.MainLeader is { } item)
            item.State = UnitState.Death;
    }

    public override void SetParameters(fix[] levelDefParameters)
    {
        base.SetParameters(levelDefParameters);
        // Rounded down, so 2.9 gives buff 2. A shorter array keeps the values already set, even
        // those of an earlier item, since Clear leaves them alone.
        if (levelDefParameters.Length > 3)
            _buffId = fix.FloorToInt(levelDefParameters[3]);
        if (levelDefParameters.Length > 4)
            _buffLevel = fix.FloorToInt(levelDefParameters[4]);
    }

    protected override void Work(fix deltaTime)
    {
        // FindTargets fills the list that Use passes on, so it must run first. With nobody there,
        // neither a use nor the cooldown is spent.
        if (!IsReady || Owner.MainLeader == null || !FindTargets())
            return;
        Use();
        RestartCooldown();
    }

    protected override void Act(List<MonsterGroupData> touchedGroups)
    {
        foreach (MonsterGroupData group in touchedGroups)
        {
            if (group.MainLeader is { IsDead: false } target)
                _buffProxy.AddBuff(Owner.MainLeader, target, BuffData.TargetEnum.Target, _buffId, _buffLevel, 0);
        }
    }

    // The dead can't be killed.
    protected override void Destroy(RoleData item)
    {
        item.State = UnitState.Stand;
        base.Destroy(item);
    }
}

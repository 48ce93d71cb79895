/*
 * Steps a timer for each registered unit while its group is in the state that ValidType asks for,
 * and heals one target when the timer fires. The target is the owner or a random wounded unit of
 * its group. The wounded of a group are collected at the first such heal of an Update, shared by
 * later healers of that group, and forgotten when the pass ends.
 */
namespace CSCommon.PassiveSkill;

/// <summary>Units that heal themselves or a wounded unit of their group at every interval.</summary>
internal sealed class PassiveRecoveryHpHandler(FightProxy fightProxy, PassiveImpactProxy passiveImpactProxy, EffectProxy effectProxy)
{
    private readonly List<RecoveryHpData> _recoveryHpList = [];

    /// <summary>The wounded of each group that healed in this frame, so that nobody heals one who is whole again.</summary>
    private readonly Dictionary<GroupData, List<RoleData>> _recoveryHpRoleList = [];

    /// <summary>
    /// Emptied lists for reuse; WoundedOf takes them as they are, so they must be cleared before
    /// they are pushed.
    /// </summary>
    private readonly Stack<List<RoleData>> _listPool = [];

    public void AddRecoveryHpInfo(RoleData role, PassiveSkillData.RecoveryHpInfo info, bool isPassiveImpacts) =>
        _recoveryHpList.Add(new RecoveryHpData(role, info, isPassiveImpacts));

    public void Update(fix deltaTime)
    {
        for (int i = 0; i < _recoveryHpList.Count; i++)
        {
            RecoveryHpData data = _recoveryHpList[i];
            // The state is tested first, so the timer stands still, without being reset, while the
            // group is in the wrong state.
            if (IsValid(data) && PassiveTimer.Step(ref data.Elapse, deltaTime, data.Info.Interval))
                RecoveryHp(data);
        }
        // Health can change before the next Update, so the lists serve one pass only.
        if (_recoveryHpRoleList.Count > 0)
            ForgetWounded();
    }

    public void RemoveRecoveryHpInfo(RoleData role)
    {
        for (int i = _recoveryHpList.Count - 1; i >= 0; i--)
        {
            if (_recoveryHpList[i].Role == role)
                _recoveryHpList.RemoveAt(i);
        }
    }

    public void Clear()
    {
        _recoveryHpList.Clear();
        ForgetWounded();
    }

    /// <summary>
    /// A unit without a group fails both patterns, which is why the healing code may use Group
    /// without a null check.
    /// </summary>
    private static bool IsValid(RecoveryHpData data) => data.Info.ValidType switch
    {
        0 => data.Role.Group is { IsStatic: true },
        1 => data.Role.Group is { IsAttacking: false },
        _ => false,
    };

    private void RecoveryHp(RecoveryHpData data)
    {
        RoleData role = data.Role;
        PassiveSkillData.RecoveryHpInfo info = data.Info;
        RoleData? target = FindTarget(data);
        // With nobody to heal there is no animation, effect or trigger, though the timer has
        // already been stepped.
        if (target == null)
            return;
        // The parameter object is shared, so it is filled right before the event goes out.
        MEventType.AnimationParam.Role = role;
        MEventType.AnimationParam.Name = "attack";
        fightProxy.DispatchEvent(MEventType.PlayAnimation, MEventType.AnimationParam);

        // Type 1 takes the target's current health, not its maximum: 400 of 1000 Hp with a Value
        // of 0.05 gives 20.
        fix amount = info.Type switch
        {
            1 => target.Hp * info.Value,
            2 => role.Attribute.Damage * info.Value,
            _ => info.Value,
        };
        fightProxy.Calculator.TakeHeal(target, amount, role, false);
        effectProxy.AddEffect(target, info.EffectId);
        effectProxy.AddEffect(role, info.SelfEffectId);
        // A unit that is whole again leaves the list, so that later healers in this pass don't
        // draw it. There is no list if only owners have healed themselves so far.
        if (target.Hp >= target.MaxHp && _recoveryHpRoleList.TryGetValue(role.Group!, out List<RoleData>? wounded))
            wounded.Remove(target);
        if (data.IsPassiveImpacts)
            passiveImpactProxy.TestTrigger(role.Group, role, target, PassiveImpactData.TriggerEnum.Skill);
    }

    private RoleData? FindTarget(RecoveryHpData data)
    {
        if (data.Info.TargetType != 1)
            return data.Role.Hp < data.Role.MaxHp ? data.Role : null;
        List<RoleData> wounded = WoundedOf(data.Role.Group!);
        return wounded.Count == 0 ? null : wounded[fightProxy.Random.NextInt(0, wounded.Count)];
    }

    /// <summary>
    /// An empty result is kept as well, so a group with no wounded is searched only once in a pass.
    /// </summary>
    private List<RoleData> WoundedOf(GroupData group)
    {
        if (_recoveryHpRoleList.TryGetValue(group, out List<RoleData>? wounded))
            return wounded;
        wounded = _listPool.TryPop(out List<RoleData>? free) ? free : [];
        AddWounded(wounded, group.Leaders);
        AddWounded(wounded, group.Followers);
        _recoveryHpRoleList.Add(group, wounded);
        return wounded;
    }

    private static void AddWounded(List<RoleData> wounded, List<RoleData> units)
    {
        for (int i = 0; i < units.Count; i++)
        {
            if (units[i].Hp < units[i].MaxHp)
                wounded.Add(units[i]);
        }
    }

    private void ForgetWounded()
    {
        foreach (List<RoleData> wounded in _recoveryHpRoleList.Values)
        {
            wounded.Clear();
            _listPool.Push(wounded);
        }
        _recoveryHpRoleList.Clear();
    }

    private sealed class RecoveryHpData(RoleData role, PassiveSkillData.RecoveryHpInfo info, bool isPassiveImpacts)
    {
        public readonly RoleData Role = role;
        public readonly PassiveSkillData.RecoveryHpInfo Info = info;

        /// <summary>Healing sets off the unit's passive effects.</summary>
        public readonly bool IsPassiveImpacts = isPassiveImpacts;

        public fix Elapse;
    }
}

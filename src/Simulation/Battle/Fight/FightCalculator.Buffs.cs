namespace CSCommon.Fight;

// Buffs, pushes and effects that a hit brings.
public partial class FightCalculator
{
    // The effect that stands for none.
    private const int NoFreeEffect = 1;

    /// <summary>Gives a buff of the skill, if this use gives any, and shares it with the teammates that the skill names.</summary>
    public void AddBuff(RoleData attacker, RoleData target, SkillData skill, SkillData.BuffInfo? buff)
    {
        if (buff == null || !skill.CanAddBuff)
            return;
        _buffProxy.AddBuff(attacker, target, buff.Target, buff.BuffId, buff.Level, 0);
        if (skill.Share is not { } share || attacker.Group is not TroopData troop)
            return;
        if (skill.SelfBuff is { } selfBuffs && !selfBuffs.Contains(buff))
            return;
        for (int i = 0; i < troop.Teammate.Count; i++)
        {
            TroopData teammate = troop.Teammate[i];
            if (teammate is { IsDead: false, MainLeader: { } leader } && IsInShare(share, troop, teammate))
                _buffProxy.AddBuff(leader, leader, buff.Target, buff.BuffId, buff.Level, 0);
        }
    }

    private static bool IsInShare(SkillData.ShareInfo share, TroopData troop, TroopData teammate)
    {
        if (share.Type != SkillData.ShareEnum.Distance)
            return true;
        fix reach = share.Distance + troop.PickUpRadius + teammate.PickUpRadius;
        return (teammate.Position - troop.Position).lengthSquared <= reach * reach;
    }

    public void KnockBack(RoleData attacker, SkillData skill, fix3 attackPoint, RoleData target)
    {
        if (skill.KnockBack != null && !target.IsInvincible)
            _groupAdapterProxy.KnockBack(attacker, attackPoint, target, skill.KnockBack);
    }

    public void AddLightingEffect(IMovable? owner, int effectId, IMovable? target)
    {
        if (owner == null || effectId == 0 || target == null)
            return;
        MEventType.LightingEffectParamClass param = MEventType.LightingEffectParam;
        param.Clear();
        param.Owner = owner;
        param.EffectId = effectId;
        param.Target = target;
        _roleProxy.DispatchEvent(MEventType.AddLightingEffect, param);
    }

    private void AddTargetBuffs(RoleData attacker, RoleData target, SkillData skill)
    {
        List<SkillData.BuffInfo>? buffs = skill.TargetBuff;
        for (int i = 0; i < buffs?.Count; i++)
            AddBuff(attacker, target, skill, buffs[i]);
    }

    private void AddRandomTargetBuffs(RoleData attacker, RoleData target, SkillData skill)
    {
        skill.GetTargetRandomBuffInfoItem(_buffProxy, _randomBuffs);
        for (int i = 0; i < _randomBuffs.Count; i++)
        {
            if (_randomBuffs[i].Target == BuffData.TargetEnum.Target)
                AddBuff(attacker, target, skill, _randomBuffs[i]);
        }
    }

    // One of several targets: its own buffs come now, those for its whole group after the last target.
    private void AddOwnBuffs(RoleData attacker, RoleData target, SkillData skill)
    {
        for (int i = 0; i < _randomBuffs.Count; i++)
        {
            if (_randomBuffs[i].Target == BuffData.TargetEnum.Target)
                AddBuff(attacker, target, skill, _randomBuffs[i]);
            else
                Represent(_randomBuffTarget, target);
        }
        List<SkillData.BuffInfo>? buffs = skill.TargetBuff;
        for (int i = 0; i < buffs?.Count; i++)
        {
            if (buffs[i].Target == BuffData.TargetEnum.Target)
                AddBuff(attacker, target, skill, buffs[i]);
            else
                Represent(_buffTarget, target);
        }
    }

    // The representatives get all buffs of the skill, also those for single targets, which they have already.
    private void AddGroupBuffs(RoleData attacker, SkillData skill)
    {
        List<SkillData.BuffInfo>? buffs = skill.TargetBuff;
        for (int i = 0; i < buffs?.Count; i++)
        {
            for (int j = 0; j < _buffTarget.Count; j++)
                AddBuff(attacker, _buffTarget[j], skill, buffs[i]);
        }
        for (int i = 0; i < _randomBuffTarget.Count; i++)
        {
            for (int j = 0; j < _randomBuffs.Count; j++)
            {
                if (_randomBuffs[j].Target != BuffData.TargetEnum.Target)
                    AddBuff(attacker, _randomBuffTarget[i], skill, _randomBuffs[j]);
            }
        }
    }

    /// <summary>Adds the unit if it is the first of its group. The list goes by rising group id.</summary>
    internal static void Represent(List<RoleData> representatives, RoleData role)
    {
        if (role.Group is not { } group)
            return;
        int place = 0;
        while (place < representatives.Count && GroupIdOf(representatives[place]) < group.Id)
            place++;
        if (place == representatives.Count || GroupIdOf(representatives[place]) != group.Id)
            representatives.Insert(place, role);
    }

    private static uint GroupIdOf(RoleData role) => role.Group?.Id ?? uint.MaxValue;

    private void ShowFreeEffect(RoleData attacker, SkillData skill, fix3 point)
    {
        if (skill.FreeEffect is { Length: > 0 } effects && effects[0] != NoFreeEffect)
            _effectProxy.AddEffect(attacker, effects, point);
    }

    private static fix3 PointAhead(RoleData attacker, SkillData skill)
    {
        fix distance = skill.FreeHitPos;
        return attacker.Position + new fix3(distance * fix.Cos(attacker.Rotation), fix.Zero, distance * fix.Sin(attacker.Rotation));
    }

    private void ShowLightning(RoleData attacker, SkillData skill, RoleData target)
    {
        if (skill.SkillType == SkillData.SkillFightType.lightning && skill.OtherEffects is { Length: >= 3 } effects)
            AddLightingEffect(attacker, effects[2], target);
    }
}

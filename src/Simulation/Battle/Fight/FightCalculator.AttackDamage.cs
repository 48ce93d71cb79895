using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.Fight;

// What a hit of a skill does: critical, strengthened and weakened, struck back, drunk by the attacker, reflected.
public partial class FightCalculator
{
    public void TakeDamage(
        RoleData attacker, RoleData target, SkillData skill, OtherDamageType damageType, BulletBase? bullet, bool maskRoleHurt)
    {
        fix damage = CalculateDamage(attacker, target, skill, damageType);
        bool isCritical = skill.IsNormalAttack ? IsCritical(attacker, target) : IsSkillCritical(attacker, target);
        if (isCritical)
        {
            damage *= CriticalFactor(attacker, target, skill.IsNormalAttack);
            if (skill.RemoveBuff is { Moment: SkillData.RemoveBuffMomentEnum.Critical } removed)
                _buffProxy.RemoveBuff(attacker, removed.BuffId);
        }
        if (skill.IsNormalAttack)
            _passiveImpact.TestTrigger(target.Group, target, null, TriggerEnum.HurtFromAttack);

        fix extra = ExtraDamage(attacker, target);
        if (extra != fix.Zero)
            damage *= fix.One + extra;
        if (target.Group != null)
            TriggerPassiveImpactBounceDamage(target.Group, target, attacker, damage);
        Vampire(attacker, damage);
        damage = Decline(skill, damage);

        fix hpBefore = target.Hp;
        TakeDamage(TakeDamageParams.CreateDamage(target, damage, attacker)
            .WithDamageType(skill.IsNormalAttack ? DamageType.NormalAttack : DamageType.Skill)
            .AsCritical(isCritical)
            .WithSourceId(skill.Id)
            .WithBullet(bullet)
            .WithMaskedHurt(maskRoleHurt)
            .WithFixedDamage(skill.FixedDamage));
        TriggerDamageDone(attacker, target, skill, isCritical);
        ReverseDamage(hpBefore - target.Hp, !skill.IsNormalAttack, attacker, target);
        if (isCritical)
            _passiveImpact.TestTrigger(attacker.Group, attacker, target, TriggerEnum.Critical);
    }

    // The pending share counts only for units without a group, and is used up either way.
    private fix ExtraDamage(RoleData attacker, RoleData target)
    {
        fix extra = attacker.ExtraDamage;
        attacker.ExtraDamage = fix.Zero;
        if (attacker.Group != null)
            extra = TriggerPassiveImpactExtraDamage(attacker.Group, attacker, target, TriggerEnum.AttackExtraDamage);
        if (target.Group == null)
            return extra;
        _passiveImpact.TestTrigger(target.Group, target, attacker, TriggerEnum.Hurt);
        return extra + TriggerPassiveImpactExtraDamage(target.Group, target, attacker, TriggerEnum.HurtExtraDamage);
    }

    private static fix Decline(SkillData skill, fix damage)
    {
        if (skill.TimesDecline > fix.Zero)
            damage *= skill.TimesDecline;
        damage = Decline(skill.HitTimeDecline, skill.HitTimeDeclineNum, damage);
        return Decline(skill.TargetCountDecline, skill.TargetCountDeclineNum, damage);
    }

    private static fix Decline(fix[]? factors, int index, fix damage) =>
        index >= 0 && index < factors?.Length ? damage * factors[index] : damage;

    private void TriggerDamageDone(RoleData attacker, RoleData target, SkillData skill, bool isCritical)
    {
        GroupData? group = attacker.Group;
        if (skill.IsNormalAttack)
        {
            _passiveImpact.TestTrigger(group, attacker, target, TriggerEnum.NormalDamage);
        }
        else
        {
            _passiveImpact.TestTrigger(group, attacker, target, TriggerEnum.SkillDamage);
            if (target.IsHero)
                _passiveImpact.TestTrigger(group, attacker, target, TriggerEnum.SkillDamageHero);
            if (isCritical)
                _passiveImpact.TestTrigger(group, attacker, target, TriggerEnum.SkillDamageCritical);
        }
        if (!isCritical)
            return;
        _passiveImpact.TestTrigger(group, attacker, null, TriggerEnum.AllDamageCritical);
        if (target.IsHero)
            _passiveImpact.TestTrigger(group, attacker, null, TriggerEnum.DamageCriticalHero);
    }

    public fix TriggerPassiveImpactExtraDamage(GroupData groupData, RoleData role, RoleData target, TriggerEnum trigger)
    {
        fix extra = fix.Zero;
        List<PassiveImpactData> impacts = _impactListPool.Create();
        if (_passiveImpact.TestTrigger(groupData, role, target, trigger, impacts, 0))
        {
            extra = _passiveImpact.FilterImpact(impacts, PassiveImpactData.ImpactEnum.ExtraDamage, out fix[]? values);
            if (trigger == TriggerEnum.AttackExtraDamage && values is [_, var effect])
                _effectProxy.AddEffect(target, fix.FloorToInt(effect));
        }
        _impactListPool.Release(impacts);
        return extra;
    }

    /// <summary>The unit that was hit strikes back with a share of the damage.</summary>
    public void TriggerPassiveImpactBounceDamage(GroupData groupData, RoleData role, RoleData target, fix damage)
    {
        if (damage <= fix.One)
            return;
        List<PassiveImpactData> impacts = _impactListPool.Create();
        if (_passiveImpact.TestTrigger(groupData, role, target, TriggerEnum.HurtBounceDamage, impacts, 0))
        {
            fix share = fix.Zero;
            for (int i = 0; i < impacts.Count; i++)
                share += BounceShare(groupData, role, target, impacts[i]);
            if (share != fix.Zero)
                TakePlainDamage(target, damage * (fix.One + share), role);
        }
        _impactListPool.Release(impacts);
    }

    // Share, effect, longest distance.
    private fix BounceShare(GroupData group, RoleData role, RoleData target, PassiveImpactData data)
    {
        fix share = fix.Zero;
        for (int i = 0; i < data.ImpactList?.Length; i++)
        {
            if (data.ImpactList[i] is not { Type: PassiveImpactData.ImpactEnum.BounceDamage, Value: { Length: > 0 } values })
                continue;
            if (values.Length > 2 && (role.Position - target.Position).fastLengthSquared > fix.FastMul(values[2], values[2]))
                continue;
            if (values.Length >= 2)
                _effectProxy.AddEffect(group, fix.FloorToInt(values[1]));
            share += values[0];
        }
        return share;
    }

    public void Vampire(RoleData attacker, fix damage)
    {
        fix share = attacker.Attribute.VampireValue;
        if (share <= fix.Zero)
            return;
        fix heal = damage * share;
        if (heal >= fix.One)
            TakeHeal(attacker, heal, attacker, true);
    }

    public void ReverseDamage(fix damage, bool isSkill, RoleData attacker, RoleData target)
    {
        fix factor = isSkill ? target.Attribute.SkillReverseDamageFactor : target.Attribute.ReverseDamageFactor;
        if (factor != fix.Zero)
            TakePlainDamage(attacker, damage * factor * (fix.One + target.Attribute.ReverseDamageAdd), target);
    }

    private void TakePlainDamage(RoleData target, fix damage, RoleData attacker) =>
        TakeDamage(TakeDamageParams.CreateDamage(target, damage, attacker));
}

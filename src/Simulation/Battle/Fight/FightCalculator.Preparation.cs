using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.Fight;

// The numbers of an attack: fixed when the fight or bullet starts, and read again with the attacker's attributes at each hit.
public partial class FightCalculator
{
    private fix _damage;
    private fix _incDamage;
    private fix _criticalChange;
    private fix _criticalDamage;
    private fix _targetArmor;
    private CareerData? _attackerCareer;

    /// <param name="notTrigger">Leaves the passive effects of the use out.</param>
    public void PrepareFightDamage(RoleData role, SkillData skill, FightDamage result, bool notTrigger)
    {
        bool canTakeDamage = skill.Type == SkillData.TypeEnum.Hit;
        fix bonus = fix.Zero;
        if (canTakeDamage && skill.IsNormalAttack)
        {
            bonus = role.NextAttackDamage;
            role.NextAttackDamage = fix.Zero;
        }
        result.ResetDamage();
        result.AttackerCareer = _roleProxy.Manager.GetCareerConfig(role.Career);
        if (!notTrigger)
        {
            TriggerPassiveImpact(role, canTakeDamage, TriggerOf(role, skill), result);
            TriggerPassiveImpact(role, canTakeDamage, TriggerEnum.AttackOrSkill, result);
        }
        if (!canTakeDamage)
            return;

        // Until here the damage holds only the share that passive effects add.
        result.Damage = DamageFactor(skill, result) * role.Attribute.Damage * (fix.One + result.Damage) * (fix.One + bonus);
        if (!skill.IsNormalAttack && role is HeroData hero)
            result.Damage += CalculateTotalSoldierDamage(hero);
        if (result is FightBase fight)
            TellPrepared(role, skill, fight);
    }

    private static TriggerEnum TriggerOf(RoleData role, SkillData skill)
    {
        if (role is HeroData hero && hero.SkillId == skill.Id)
            return TriggerEnum.UltimateSkill;
        return skill.IsNormalAttack ? TriggerEnum.Attack : TriggerEnum.Skill;
    }

    private static fix DamageFactor(SkillData skill, FightDamage result)
    {
        fix factor = result is BulletBase bullet && bullet.Data.DamageFactor != fix.Zero ? bullet.Data.DamageFactor : skill.DamageFactor;
        return skill.DamageFactorIncMul != fix.Zero ? factor * (fix.One + skill.DamageFactorIncMul) : factor;
    }

    private void TellPrepared(RoleData role, SkillData skill, FightBase fight)
    {
        MEventType.BeforeFightStartClass param = MEventType.BeforeFightStartParam;
        param.RoleData = role;
        param.SkillData = skill;
        param.FightBase = fight;
        _fightProxy.DispatchEvent(MEventType.AfterPrepareDamage, param);
        _fightProxy.RogueHooks.OnAfterPrepareDamage?.Invoke(param);
    }

    private void TriggerPassiveImpact(RoleData role, bool canTakeDamage, TriggerEnum trigger, FightDamage result)
    {
        List<PassiveImpactData> impacts = _impactListPool.Create();
        if (_passiveImpact.TestTrigger(role.Group, role, role.Target, trigger, impacts, 0) && canTakeDamage)
        {
            if (_passiveImpact.FilterProperty(impacts, PassiveImpactData.TargetEnum.Trigger) is { } own)
            {
                result.Damage += own[Properties.Property.DamagePercentage];
                result.IncDamage += own.IncDamage;
                result.CriticalChange += own.CommonCriticalChange;
                result.CriticalDamage += own.CommonCriticalDamage;
            }
            if (_passiveImpact.FilterProperty(impacts, PassiveImpactData.TargetEnum.Target) is { } others)
                result.TargetArmor += others[Properties.Property.ArmorPercentage];
        }
        _impactListPool.Release(impacts);
    }

    /// <summary>A hero's skill is the stronger the more of its own soldiers live.</summary>
    private fix CalculateTotalSoldierDamage(HeroData hero)
    {
        if (_totalSoldierDamageFactor == fix.Zero || hero.Mercenary == null || hero.Group is not TroopData troop
            || !troop.SoldierType.TryGetValue(hero.Mercenary.SoldierType, out List<RoleData>? soldiers))
        {
            return fix.Zero;
        }
        fix total = fix.Zero;
        for (int i = 0; i < soldiers.Count; i++)
        {
            if (!soldiers[i].IsDead)
                total += soldiers[i].Attribute.Damage;
        }
        return total * _totalSoldierDamageFactor;
    }

    private void ReadDamage(FightDamage fight, SkillData skill, fix reduction, RoleData attacker)
    {
        if (skill.Type != SkillData.TypeEnum.Hit)
            return;
        Properties attribute = attacker.Attribute;
        _damage = fight.Damage * reduction;
        _targetArmor = fight.TargetArmor;
        _incDamage = fight.IncDamage + attribute.IncDamage;
        if (skill.IsChaseDamage)
            _incDamage = _incDamage + attribute.AttackIncDamage + attribute.DoubleHit;
        else if (skill.DamageSubType == SkillData.AttackSubType.Skill)
            _incDamage += attribute.SkillIncDamage;
        else
            _incDamage += attribute.AttackIncDamage;
        _criticalDamage = attribute.CommonCriticalDamage + fight.CriticalDamage;
        _criticalChange = attribute.CommonCriticalChange + fight.CriticalChange;
        _attackerCareer = fight.AttackerCareer;
    }
}

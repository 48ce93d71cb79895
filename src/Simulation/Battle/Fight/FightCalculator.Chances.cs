namespace CSCommon.Fight;

// Each test draws at most once, and only when there is a chance: the draws are part of the battle.
public partial class FightCalculator
{
    public bool IsCritical(RoleData attacker, RoleData target) => IsCritical(attacker, target, attacker.Attribute.CriticalChange);

    public bool IsSkillCritical(RoleData attacker, RoleData target) => IsCritical(attacker, target, attacker.Attribute.SkillCriticalChances);

    private bool IsCritical(RoleData attacker, RoleData target, fix chance)
    {
        chance += _criticalChange;
        if (chance <= fix.Zero)
            return false;
        chance -= target.Attribute.AntiCritical + GetSuppressionProperty(attacker, target, Properties.Property.AntiCritical);
        return chance > fix.Zero && _roleProxy.Random.Random01() <= chance;
    }

    /// <summary>Only normal attacks can miss.</summary>
    public bool TestHitRate(RoleData attacker, RoleData target, SkillData skill)
    {
        fix hitRate = attacker.Attribute.HitRate;
        fix evasion = target.Attribute.Evasion;
        if (!skill.IsNormalAttack || (hitRate >= fix.Zero && evasion <= fix.Zero))
            return true;
        return _roleProxy.Random.Random01() <= AtLeast(_minHitRate, fix.One + hitRate - evasion);
    }

    public bool IsDoubleHit(RoleData role, RoleData? target)
    {
        fix chance = role.Attribute.DoubleHitChances;
        if (target != null)
            chance -= GetSuppressionProperty(role, target, Properties.Property.DoubleHitDec) + target.Attribute.DoubleHitDec;
        return chance > fix.Zero && _roleProxy.Random.Random01() < chance;
    }

    private fix CriticalFactor(RoleData attacker, RoleData target, bool isNormalAttack)
    {
        fix own = isNormalAttack ? attacker.Attribute.CriticalDamage : attacker.Attribute.SkillCriticalDamage;
        return own + _globalCriticalDamage + _criticalDamage - target.Attribute.DecCriticalHurt;
    }
}

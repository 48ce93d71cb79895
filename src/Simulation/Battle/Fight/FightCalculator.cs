using CSCommon.Role.Data;
using CSCommon.Skill.Data;

namespace CSCommon.Fight;

/// <summary>The rules of hits and damage.</summary>
public class FightCalculator
{
    public enum DamageType { None, NormalAttack, Skill, Poison }

    // TODO fights
    public RoleData? FindNearestTarget(RoleData attacker, SkillData skill) => null;

    public void TakeDamage(
        RoleData target, fix damage, RoleData? attacker, DamageType damageType, bool isCritical, bool isTrueDamage,
        OtherDamageType otherDamageType, int sourceId, object? bullet, bool maskRoleHurt)
    {
    }

    public void TakeHeal(RoleData target, fix hp, RoleData? attacker, bool forceShowText)
    {
    }

    /// <summary>A unit that a search found, and its squared distance.</summary>
    public class NearestRole
    {
        public RoleData Role = null!;
        public fix Distance;
    }
}

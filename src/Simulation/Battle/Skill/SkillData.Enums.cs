namespace CSCommon.Skill.Data;

public partial class SkillData
{
    /// <summary>Which kind of fight carries the skill out.</summary>
    public enum FightEnum
    {
        Normal,
        TyrantsRage,
        CombineSoldier,
        MultiHit,
        Lightning,
        ElectricRing,
        RotateBlade,
        SacrificePets,
        ConnectRoles,
    }

    public enum TypeEnum { None, Hit, Heal }

    public enum SubTypeEnum { None, Damage, Heal, IncProperty, DecProperty, IncSpeed, DecSpeed, Decapitate }

    public enum TargetEnum
    {
        Enemy,
        Self,
        Ally,
        TargetGroup,
        AverageDamage,
        Random,
        PriorityTargetTroop,
        AllyHeroes,
        AllySolideres,
    }

    public enum SkillFightType { Default, lightning, electrictRing }

    public enum AttackType { Melee, Range }

    public enum AttackSubType { Attack, Skill, Chase }

    [Flags]
    public enum MiscEnum { None, DoubleHit }

    public enum ShareEnum { None, NoLimit, Distance }

    public enum RemoveBuffMomentEnum { None, FightEnd, Critical }

    public enum HitEnum { None, FixTime, Loop, Charged, MoveHit, DelayFixTime }

    public enum AttackRangeEnum { None, Circle, Sector, Rectangle }
}

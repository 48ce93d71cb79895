/*
 * Names the choices from which a passive effect is put together: the event, whose events count,
 * the conditions, the receiver and the impacts. InitWithConfig casts numbers from the table
 * straight to these enums, so the position of a member is part of the table's format. The casts
 * check no range, so a number without a member gets through and has to be handled where the value
 * is used.
 */
namespace CSCommon.PassiveImpact.Data;

public partial class PassiveImpactData
{
    /// <summary>The events that let effects fire.</summary>
    public enum TriggerEnum
    {
        /// <summary>
        /// The manager sorts a group's effects by these numbers, so the order of the members is
        /// also the order in which GetPassiveImpact lists the events.
        /// </summary>
        None,
        Attack,
        Skill,
        AttackOrSkill,
        Hurt,
        RecruitSoldier,
        AllSoldierDead,
        KillSoldier,
        KillHero,
        KillTroop,
        AddBuff,
        HeroOrSoldierDie,
        HeroDie,
        SoldierDie,
        KillRole,
        HurtExtraDamage,
        HurtBounceDamage,
        AttackExtraDamage,
        BeforeDamage,
        HurtFromAttack,
        Relive,
        Melee,
        Range,
        TrueDamage,
        SkillDamage,
        SkillDamageHero,
        DamageCriticalHero,
        SkillDamageCritical,
        DoubleHit,
        AllDamageCritical,
        CurseDamage,
        NormalDamage,
        Die,
        HurtFromSkill,
        AngerFull,
        Critical,
        DoubleHitWhenSkill,
        BulletDestroy,
        BulletFirstHit,
        BuffTimeEnd,
        BulletHit,
        OnAddTrigger,
        UltimateSkill,
        BuffRemoved,
        AfterUltimateSkill,
        BulletKilledRole,
        KilledReleaseDone,
        SkillBulletHit,
    }

    /// <summary>Whose events count.</summary>
    public enum SourceEnum
    {
        None,

        /// <summary>The owner; for a soldier all of its kind.</summary>
        Owner,
        /// <summary>
        /// Accepted by CheckSource before it looks at the unit or the owner, so it also holds for
        /// an event without a unit.
        /// </summary>
        Troop,
        /// <summary>
        /// For a monster only the owner itself; otherwise units with the owner's soldier type,
        /// where a hero counts by its Mercenary.
        /// </summary>
        HeroAndSoldiers,

        /// <summary>The soldiers that the owner leads.</summary>
        Mercenary,
    }

    public enum ConditionEnum
    {
        /// <summary>
        /// Also the result for a piece of the table without numbers. CheckCondition takes it as
        /// met, so such a piece holds nothing back.
        /// </summary>
        None,
        SoldierLowerThan,
        CategoryCount,
        HasShield,
        AddSpecificBuff,
        AttackTimes,
        SkillTimes,
        AttackOrSkillTimes,
        SameTroop,
        HitSpecificCareer,
        SpecificCareerHitMe,
        KillHeroCount,
        KillSoldierCount,
        KillHeroOrSoldierCount,
        HpLowerThan,
        HasBuffShield,
        TargetBuff,
        Fighting,
        TargetTroop,
        TargetHpBiggerThan,
        TargetHpLessThanMine,
        CriticalTimes,
        SkillDamageCriticalTimes,
        BuffOverlap,
        BulletTotalTimes,
        HurtTimes,
    }

    /// <summary>Whom the impacts reach.</summary>
    public enum TargetEnum { None, Target, Attacker, Self, Trigger, TargetMainLeader }

    /// <summary>
    /// The first number of an impact's piece is rounded down and cast to this, so 3 means AddBuff;
    /// the numbers after it become Value.
    /// </summary>
    public enum ImpactEnum
    {
        /// <summary>
        /// In an entry of ImpactListAdd it means that the type from the table stays.
        /// </summary>
        None,
        TrueDamage,
        RecoveryHp,
        AddBuff,

        /// <summary>Read by whoever asked for the firing, as are the other kinds that do nothing by themselves.</summary>
        AddProperty,
        AddSoldier,
        DecBuffTime,
        ImmunityBuff,
        Revive,
        ExtraDamage,
        NextAttackDamage,
        DecSkillCd,
        BounceDamage,
        HitExplosion,
        ExtraDamage2,
        AddRandomBuff,
        ExtraDamageDebuff,
        AddDamageFactor,
        DecDamageFactor,
        UseSkill,
        AddGuideSkillTime,
        AddBullet,
        AddBuffForMyUnits,
        SummonHeroUnits,
        AddAnger,
        AddBuffLayer,
        RemoveBuff,
    }
}

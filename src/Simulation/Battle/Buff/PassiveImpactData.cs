/*
 * Holds the description of a passive effect as plain data: lists of possible events, receivers and
 * impacts, and the impacts themselves with their numbers. It computes nothing, so whoever reads an
 * effect must interpret each impact's numbers by its type. The list, its entries and their numbers
 * can each be null.
 */
namespace CSCommon.PassiveImpact.Data;

/// <summary>A passive effect: what happens to whom when a unit does or suffers something.</summary>
public class PassiveImpactData
{
    /// <summary>
    /// Members get their numbers from their position, so None is 0, Attack 1 and Skill 2. One put
    /// in between would shift all that follow.
    /// </summary>
    public enum TriggerEnum
    {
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

    /// <summary>Whom the impacts reach.</summary>
    public enum TargetEnum { None, Target, Attacker, Self, Trigger, TargetMainLeader }

    /// <summary>
    /// Numbered by position as well: TrueDamage is 1 and AddBuff 3. A new kind at the end leaves
    /// the existing numbers alone.
    /// </summary>
    public enum ImpactEnum
    {
        None,
        TrueDamage,
        RecoveryHp,
        AddBuff,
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

    public ImpactInfo?[]? ImpactList { get; set; }

    public class ImpactInfo
    {
        /// <summary>
        /// A new entry starts as None, the member with number 0.
        /// </summary>
        public ImpactEnum Type;
        public fix[]? Value;
    }
}

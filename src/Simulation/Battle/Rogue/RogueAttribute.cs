namespace CSCommon.Rogue;

/// <summary>What <see cref="Effects.ChangeRogueAttributeEffect"/> changes. The thousands name whose attribute it is.</summary>
public enum RogueAttribute
{
    None = 0,

    BulletEmitter = 1000,
    BulletEmitter_TimesAdd,
    BulletEmitter_EmmitCountAdd,
    BulletEmitter_CdDecMul,
    BulletEmitter_IntervalAdd,

    Bullet = 2000,
    BulletBase_RadiusIncMul,
    BulletBase_IncDamage,
    BulletBase_LifetimeIncMul,
    BulletData_SpeedIncMul,
    BulletData_ChangePassiveImpacts,
    BulletData_ExtParamsAdd,

    Buff = 3000,
    BuffData_DamageAdd,
    BuffData_DamageIncMul,
    BuffData_DurationIncMul,
    BuffData_ReplaceEffectIdForRole,
    BuffData_PropertyIncMul,

    Skill = 4000,
    SkillData_FinalCdDecMul,
    SkillData_DamageFactorIncMul,
    SkillData_GuideTimeIncMul,
    SkillData_HitTimeIncMul,
    SkillData_AttackRangeAdd,
    SkillData_ReplaceAtkEffect,
    SkillData_AttackAnimTimesIncMul,
    SkillData_AddSelfBuff,
    SkillData_AddTargetBuff,
    SkillData_IncSummonTime,
    SkillData_TargetCountAdd,
    SkillData_IncSummonCount,
    SkillData_IncAngle,
    SkillData_IncInitAngle,

    Role = 5000,
    RoleData_AddExtraCaseTime,

    // These two change nothing.
    SkillData_IncHpInherit,
    SkillData_DamageInherit,
}

namespace CSCommon.PassiveSkill.Data;

/// <summary>What a unit gives itself and its troop for a whole battle. All units with the skill share one record.</summary>
public partial class PassiveSkillData
{
    public const int Columns = 27;

    public PassiveSkillData(RowCells row) => InitWithConfig(row);

    public int Id { get; private set; }

    /// <summary>Must hold for <see cref="Properties"/> and <see cref="PropertyPercentage"/>.</summary>
    public ConditionInfo? Condition { get; private set; }

    /// <summary>Who in the troop gets them.</summary>
    public BuffData.TargetEnum[]? Target { get; private set; }

    /// <summary>The soldiers meant when a soldier has the skill.</summary>
    public int SoldierType { get; private set; }

    public BuffData.PropertyInfo?[]? Properties { get; private set; }
    public BuffData.PropertyInfo?[]? PropertyPercentage { get; private set; }
    public ConditionInfo? ConditionForOwner { get; private set; }
    public BuffData.PropertyInfo?[]? PropertiesForOwner { get; private set; }

    /// <summary>Added to the troop's speed scale.</summary>
    public fix Speed { get; private set; }

    public BuffInfo[]? Buff { get; private set; }
    public RandomBuffInfo? RandomBuff { get; private set; }
    public AuraInfo? Aura { get; private set; }
    public RecruitInfo? Recruit { get; private set; }
    public SoldierToPropertyInfo? SoldierToProperty { get; private set; }
    public SplitBulletInfo? SplitBullet { get; private set; }
    public EnhancedSoldierAttackInfo? EnhancedSoldierAttack { get; private set; }

    /// <summary>Stands in for the hero's normal attack; 0 for none.</summary>
    public int EnhancedAttack { get; private set; }

    /// <summary>Stands in for the hero skill, one for each skill level.</summary>
    public int[]? EnhancedSkill { get; private set; }

    public BuffTimeInfo? BuffTime { get; private set; }
    public fix IncDamageToSoldier { get; private set; }
    public fix HpRecovery { get; private set; }
    public fix ExpGain { get; private set; }
    public int SoldierUpLimit { get; private set; }

    /// <summary>Passive effects that come with the skill.</summary>
    public int[]? Impacts { get; private set; }

    public RecoveryHpInfo? RecoveryHp { get; private set; }

    /// <summary>Skills with one tag belong together.</summary>
    public int Tag { get; private set; }

    /// <summary>Damage reduction for each further hero of the group.</summary>
    public fix HeroToDecDamage { get; private set; }

    public void InitWithConfig(RowCells row)
    {
        Id = row.Int(0);
        Condition = ParseConditionInfo(row.Ints(1));
        Target = ParseTargets(row.Ints(2));
        SoldierType = row.Int(3);
        Properties = BuffData.ParsePropertyInfo("被动技能表中的 属性 字段配置错误， ", Id, row.Texts(4));
        PropertyPercentage = BuffData.ParsePropertyPercentageInfo("被动技能表中的 百分比属性 字段配置错误， ", Id, row.Texts(5));
        ConditionForOwner = ParseConditionInfo(row.Ints(6));
        PropertiesForOwner = BuffData.ParsePropertyInfo("被动技能表中的 给自己加属性 字段配置错误， ", Id, row.Texts(7));
        Speed = row.Fix(8);
        Buff = ParseBuffInfo(row.Fixes(9));
        RandomBuff = ParseRandomBuffInfo(row.Fixes(10));
        Aura = ParseAuraInfo(row.Ints(11));
        Recruit = ParseRecruitInfo(row.Fixes(12));
        SoldierToProperty = ParseSoldierToPropertyInfo(row.Fixes(13));
        SplitBullet = ParseSplitBulletInfo(row.Fixes(14));
        EnhancedSoldierAttack = ParseEnhancedSoldierAttackInfo(row.Ints(15));
        EnhancedAttack = row.Int(16);
        EnhancedSkill = row.Ints(17);
        BuffTime = ParseBuffTimeInfo(row.Fixes(18));
        IncDamageToSoldier = row.Fix(19);
        HpRecovery = row.Fix(20);
        ExpGain = row.Fix(21);
        SoldierUpLimit = row.Int(22);
        Impacts = row.Ints(23);
        RecoveryHp = ParseRecoveryHp(row.Fixes(24));
        Tag = row.Int(25);
        HeroToDecDamage = row.Fix(26);
    }
}

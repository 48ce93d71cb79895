namespace CSCommon.HeroSkill.Data;

/// <summary>What one hero skill brings: a skill, passive skills, attributes and power.</summary>
public class HeroSkillData
{
    public const int Columns = 5;

    public HeroSkillData(RowCells row)
    {
        Id = row.Int(0);
        SkillId = row.Int(1);
        PassiveSkillId = row.Ints(2);
        Properties = BuffData.ParsePropertyInfo("英雄技能表", Id, row.Texts(3));
        PowerFactor = row.TenThousandths(4);
    }

    public int Id { get; }

    /// <summary>0 for none.</summary>
    public int SkillId { get; }

    public int[]? PassiveSkillId { get; }

    /// <summary>Counts for robots only.</summary>
    public BuffData.PropertyInfo?[]? Properties { get; }

    public fix PowerFactor { get; }
}

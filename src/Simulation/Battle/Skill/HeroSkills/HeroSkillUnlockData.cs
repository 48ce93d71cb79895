namespace CSCommon.HeroSkill.Data;

/// <summary>What a hero needs for a family of hero skills.</summary>
public class HeroSkillUnlockData
{
    public const int Columns = 2;

    private readonly ConditionEnum _condition;
    private readonly int _value;

    public HeroSkillUnlockData(RowCells row)
    {
        Id = row.Int(0);
        if (row.Ints(1) is [var condition, var value])
        {
            _condition = (ConditionEnum)condition;
            _value = value;
        }
        else
        {
            Log.Error("英雄技能解锁条件配置错误， 技能id: " + Id);
        }
    }

    public enum ConditionEnum { None, Rank, Star }

    /// <summary>The hero skill ids without their last two digits.</summary>
    public int Id { get; }

    public bool IsUnlocked(int rank, int star) => _condition switch
    {
        ConditionEnum.Rank => rank >= _value,
        ConditionEnum.Star => star >= _value,
        _ => true,
    };
}

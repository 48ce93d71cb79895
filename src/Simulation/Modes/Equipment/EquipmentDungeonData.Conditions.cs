namespace CSCommon.EquipmentDungeon.Data;

public partial class EquipmentDungeonData
{
    /// <summary>How many numbers each kind needs.</summary>
    private static readonly int[] PassValues = [0, 2, 2, 4, 1, 3, 1];

    private static readonly int[] ScoreValues = [0, 1, 2, 1, 1, 2, 1, 2, 2, 0, 2, 2, 2, 2];

    /// <summary>What has to be done. The numbers are named in their order.</summary>
    public enum PassConditionEnum
    {
        None = 0,

        /// <summary>Monster, count.</summary>
        KillMonster = 1,

        /// <summary>Prop, count.</summary>
        CollectProp = 2,

        /// <summary>Seconds, width and depth of the area around the start, seconds allowed outside.</summary>
        HoldPosition = 3,

        /// <summary>Monster.</summary>
        SpecificMonsterAlive = 4,

        /// <summary>Monster, how many must have come, how many may have died.</summary>
        SpecificMonsterDeadCount = 5,

        /// <summary>Sub-group of monsters.</summary>
        SubGroupDie = 6,
    }

    /// <summary>What a star asks for.</summary>
    public enum ScoreConditionEnum
    {
        None = 0,

        /// <summary>Most seconds.</summary>
        Time = 1,

        /// <summary>Monster, count.</summary>
        KillMonster = 2,
        RemainSoldiers = 3,
        RemainHeroes = 4,

        /// <summary>Prop, count.</summary>
        CollectProp = 5,
        LeftTime = 6,

        /// <summary>Monster, least share of its hit points.</summary>
        SpecificMonsterHp = 7,

        /// <summary>Monster, count.</summary>
        SpecificMonsterAliveCount = 8,
        Pass = 9,

        /// <summary>Country, heroes.</summary>
        SpecificCountry = 10,

        /// <summary>Career, heroes.</summary>
        SpecificCareer = 11,

        /// <summary>Which of the kills of guide monsters, heroes.</summary>
        KeepHeroWhenKillBoss = 12,

        /// <summary>Which of the kills of guide monsters, soldiers.</summary>
        KeepSoldierWhenKillBoss = 13,
    }

    public sealed class PassConditionInfo(int kind, fix[] value) : ConditionInfo(value)
    {
        public PassConditionEnum Condition { get; } = (PassConditionEnum)kind;
    }

    public sealed class ScoreConditionInfo(int kind, fix[] value) : ConditionInfo(value)
    {
        public ScoreConditionEnum Condition { get; } = (ScoreConditionEnum)kind;
    }

    /// <summary>The first of a kind.</summary>
    public PassConditionInfo? GetPassCondition(PassConditionEnum kind) => Array.Find(PassCondition, condition => condition.Condition == kind);

    /// <summary>The first of a kind that names the id.</summary>
    public PassConditionInfo? CheckPassCondition(PassConditionEnum kind, int id)
    {
        foreach (PassConditionInfo condition in PassCondition)
        {
            if (condition.Condition == kind && condition.Id == id)
                return condition;
        }
        return null;
    }

    /// <summary>Every condition has its numbers, and there are some.</summary>
    internal bool HasAllConditions =>
        IsComplete(PassCondition, condition => (int)condition.Condition, PassValues)
        && Array.TrueForAll(ScoreCondition, star => IsComplete(star, condition => (int)condition.Condition, ScoreValues));

    private static bool IsComplete<T>(T[] conditions, Func<T, int> kindOf, int[] needed) where T : ConditionInfo =>
        conditions.Length > 0
        && Array.TrueForAll(conditions, condition => (uint)kindOf(condition) >= (uint)needed.Length || condition.Value.Length >= needed[kindOf(condition)]);

    private static PassConditionInfo[] ParsePassConditionInfo(string[]? entries) =>
        ParseConditions(nameof(ParsePassConditionInfo), entries, (kind, value) => new PassConditionInfo(kind, value));

    private static ScoreConditionInfo[] ParseScoreConditionInfo(string[]? entries) =>
        ParseConditions(nameof(ParseScoreConditionInfo), entries, (kind, value) => new ScoreConditionInfo(kind, value));

    // All numbers are in thousandths, the kind too.
    private static T[] ParseConditions<T>(string label, string[]? entries, Func<int, fix[], T> create)
    {
        var conditions = new List<T>();
        foreach (string entry in entries ?? [])
        {
            if (RowCells.Fixes(entry) is { Length: > 0 } numbers)
                conditions.Add(create(fix.FloorToInt(numbers[0]), numbers[1..]));
            else
                Log.Error($"{label}: 配置数据格式错误，数组长度不足。字符串: '{entry}', 解析后数组长度: 0, 需要至少1个元素");
        }
        return [.. conditions];
    }
}

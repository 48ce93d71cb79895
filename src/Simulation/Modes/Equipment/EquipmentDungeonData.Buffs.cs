namespace CSCommon.EquipmentDungeon.Data;

// Buff cells that many tables have.
public partial class EquipmentDungeonData
{
    /// <summary>Entries of target, buff id, level and, only in a row of four numbers, the unit meant.</summary>
    public static SkillData.BuffInfo[]? ParseBuffInfo(string[]? entries) => ParseBuffs(nameof(ParseBuffInfo), entries, 3, numbers => new()
    {
        Target = (BuffData.TargetEnum)numbers[0],
        BuffId = numbers[1],
        Level = numbers[2],
        RoleSerialNumber = numbers.Length == 4 ? numbers[3] : 0,
    });

    /// <summary>Entries of buff id and level, for the unit itself.</summary>
    public static SkillData.BuffInfo[]? ParseMonsterBuffInfo(string[]? entries) => ParseBuffs(
        nameof(ParseMonsterBuffInfo), entries, 2,
        numbers => new() { Target = BuffData.TargetEnum.Target, BuffId = numbers[0], Level = numbers[1] });

    private static SkillData.BuffInfo[]? ParseBuffs(string label, string[]? entries, int least, Func<int[], SkillData.BuffInfo> create)
    {
        if (entries == null)
            return null;
        var buffs = new List<SkillData.BuffInfo>(entries.Length);
        foreach (string entry in entries)
        {
            int[] numbers = RowCells.Ints(entry) ?? [];
            if (numbers.Length >= least)
                buffs.Add(create(numbers));
            else
                Log.Error($"{label}: 配置数据格式错误，数组长度不足。字符串: '{entry}', 解析后数组长度: {numbers.Length}, 需要至少{least}个元素");
        }
        return [.. buffs];
    }
}

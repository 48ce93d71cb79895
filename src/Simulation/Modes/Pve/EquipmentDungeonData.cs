using CSCommon.Buff.Data;
using CSCommon.Skill.Data;

namespace CSCommon.EquipmentDungeon.Data;

public static class EquipmentDungeonData
{
    /// <summary>Entries of target, buff id, level and, only in a row of four numbers, the unit meant. Many tables have them.</summary>
    public static SkillData.BuffInfo[]? ParseBuffInfo(string[]? entries)
    {
        if (entries == null)
            return null;
        var buffs = new List<SkillData.BuffInfo>(entries.Length);
        foreach (string entry in entries)
        {
            int[] numbers = RowCells.Ints(entry) ?? [];
            if (numbers.Length < 3)
            {
                Log.Error($"ParseBuffInfo: 配置数据格式错误，数组长度不足。字符串: '{entry}', 解析后数组长度: {numbers.Length}, 需要至少3个元素");
                continue;
            }
            buffs.Add(new SkillData.BuffInfo
            {
                Target = (BuffData.TargetEnum)numbers[0],
                BuffId = numbers[1],
                Level = numbers[2],
                RoleSerialNumber = numbers.Length == 4 ? numbers[3] : 0,
            });
        }
        return [.. buffs];
    }
}

namespace CSCommon.Buff.Data;

/// <summary>Cells that change attributes; many tables have them.</summary>
public partial class BuffData
{
    /// <summary>Entries of attribute and value. An entry that isn't one stays empty.</summary>
    public static PropertyInfo?[]? ParsePropertyInfo(string label, int rowId, string[]? entries) =>
        ParseEntries(label, rowId, entries, allPercentages: false);

    /// <summary>The same with every value a percentage, whatever the attribute.</summary>
    public static PropertyInfo?[]? ParsePropertyPercentageInfo(string label, int rowId, string[]? entries) =>
        ParseEntries(label, rowId, entries, allPercentages: true);

    private static PropertyInfo?[]? ParseEntries(string label, int rowId, string[]? entries, bool allPercentages)
    {
        if (entries == null)
            return null;
        var infos = new PropertyInfo?[entries.Length];
        for (int i = 0; i < entries.Length; i++)
        {
            int[]? numbers = RowCells.Ints(entries[i]);
            if (numbers is not { Length: 2 })
            {
                Log.Error(label + ", 属性字段长度不对， Id: " + rowId);
                continue;
            }
            if (!Properties.IsKey(numbers[0]))
            {
                if (allPercentages)
                    Log.Error(label + ", 属性id范围不对，Id: " + rowId);
                continue;
            }
            var key = (Properties.Property)numbers[0];
            bool isPercentage = allPercentages || Properties.IsPercentage[key];
            infos[i] = new PropertyInfo(key, isPercentage ? numbers[1] / Properties.Scale : numbers[1]);
        }
        return infos;
    }

    /// <summary>One attribute and how much it changes; percentages are fractions.</summary>
    public class PropertyInfo(Properties.Property id, fix value)
    {
        public Properties.Property Id = id;
        public fix Value = value;

        /// <summary>Both numbers in thousandths.</summary>
        public static PropertyInfo? Parse(string? text)
        {
            fix[]? numbers = RowCells.Fixes(text);
            if (numbers is not { Length: 2 })
                return null;
            int id = fix.FloorToInt(numbers[0]);
            if (!Properties.IsKey(id))
                return null;
            var key = (Properties.Property)id;
            return new PropertyInfo(key, Properties.IsPercentage[key] ? numbers[1] / Properties.Scale : numbers[1]);
        }
    }
}

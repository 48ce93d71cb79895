namespace CSCommon.Common;

/// <summary>Reads design tables whole, for those that need all rows at once.</summary>
public static class DesignRows
{
    /// <summary>The rows with enough cells, in the order of the file; the others are logged.</summary>
    public static List<RowCells> Read(string table, int columns)
    {
        List<RowCells> rows = [];
        foreach (string[] cells in DesignDataLoader.LoadIfPresent($"Assets/Res/Config/{table}.txt"))
        {
            if (cells.Length >= columns)
                rows.Add(new RowCells(cells, table));
            else
                Log.Error($"{table}: the row {cells[0]} has {cells.Length} cells instead of {columns}");
        }
        return rows;
    }

    /// <summary>The rows that can be read, in the order of the file; the others are logged.</summary>
    public static List<T> Read<T>(string table, int columns, Func<RowCells, T> parse)
    {
        List<T> records = [];
        foreach (RowCells row in Read(table, columns))
        {
            try
            {
                records.Add(parse(row));
            }
            catch (Exception e) when (e is FormatException or OverflowException)
            {
                Log.Error($"{table}: the row {row.Text(0)} can't be read: {e.Message}");
            }
        }
        return records;
    }
}

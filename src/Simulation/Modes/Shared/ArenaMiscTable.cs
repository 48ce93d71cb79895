namespace CSCommon.Arena.Data;

/// <summary>The small tables of the arenas: an id with a list of numbers in thousandths.</summary>
public sealed class ArenaMiscTable
{
    private readonly Dictionary<int, fix[]> _rows = [];

    public ArenaMiscTable(string name, string broken = "竞技场杂项解析错误 ")
    {
        foreach (string[] cells in DesignDataLoader.LoadIfPresent($"Assets/Res/Config/{name}.txt"))
        {
            var row = new RowCells(cells, name);
            int id = row.Int(0);
            if (row.Count < 2 || row.Fixes(1) is not { Length: > 0 } values || !_rows.TryAdd(id, values))
                Log.Error(broken + string.Join('|', cells));
        }
    }

    /// <summary>A row's first value; 0 for a row that isn't there.</summary>
    public fix Get(int id)
    {
        if (_rows.TryGetValue(id, out fix[]? values))
            return values[0];
        Log.Error("杂项表中找不到这个id： " + id);
        return fix.Zero;
    }
}

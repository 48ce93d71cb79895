namespace CSCommon.Common;

/// <summary>
/// A design table where rows share an id: the rows of one id, in the order of the file, are one list, such as a
/// timeline. They are parsed when the id is first asked for, and every later caller gets the same list.
/// </summary>
public sealed class GroupedTable<T>(string name, int columns, Func<string[], T> parse) where T : class
{
    private readonly Dictionary<int, List<T>> _records = [];
    private Dictionary<int, List<string[]>>? _rows;
    private int _reload;

    /// <summary>None for an id without rows, which is reported.</summary>
    public List<T>? Find(int id, string missing)
    {
        if (DesignDataLoader.WasReloaded(name, ref _reload))
        {
            _records.Clear();
            _rows = null;
        }
        if (_records.TryGetValue(id, out List<T>? records))
            return records;
        _rows ??= ReadRows();
        if (!_rows.Remove(id, out List<string[]>? rows))
        {
            Log.Error(missing + id);
            return null;
        }
        records = rows.ConvertAll(row => parse(row));
        _records.Add(id, records);
        return records;
    }

    private Dictionary<int, List<string[]>> ReadRows()
    {
        Dictionary<int, List<string[]>> rows = [];
        foreach (string[] row in DesignDataLoader.LoadIfPresent($"Assets/Res/Config/{name}.txt"))
        {
            if (!StringUtils.Parse(row[0], out int id))
                continue;
            if (row.Length < columns)
            {
                Log.Error($"{name}: a row of {id} has {row.Length} cells instead of {columns}");
                continue;
            }
            if (!rows.TryGetValue(id, out List<string[]>? group))
                rows.Add(id, group = []);
            group.Add(row);
        }
        return rows;
    }
}

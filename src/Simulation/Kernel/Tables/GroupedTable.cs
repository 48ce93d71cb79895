namespace CSCommon.Common;

/// <summary>
/// A design table where rows share an id: the rows of one id, in the order of the file, are one list, such as a
/// timeline. They are parsed when the id is first asked for, and every later caller gets the same list.
/// </summary>
public sealed class GroupedTable<T>(string name, int columns, Func<RowCells, T> parse) where T : class
{
    private readonly Dictionary<int, List<T>> _records = [];
    private Dictionary<int, List<RowCells>>? _rows;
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
        if (!_rows.Remove(id, out List<RowCells>? rows))
        {
            Log.Error(missing + id);
            return null;
        }
        records = rows.ConvertAll(row => parse(row));
        _records.Add(id, records);
        return records;
    }

    private Dictionary<int, List<RowCells>> ReadRows()
    {
        Dictionary<int, List<RowCells>> rows = [];
        foreach (RowCells row in DesignRows.Read(name, columns))
        {
            if (!StringUtils.Parse(row.Text(0), out int id))
                continue;
            if (!rows.TryGetValue(id, out List<RowCells>? group))
                rows.Add(id, group = []);
            group.Add(row);
        }
        return rows;
    }
}

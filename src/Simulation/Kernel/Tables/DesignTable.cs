namespace CSCommon.Common;

/// <summary>
/// A keyed design table. It keeps the raw rows and makes a record of one when it is first asked for, so a table
/// class holds nothing but its columns.
/// </summary>
public sealed class DesignTable<T>(string name, int columns, Func<RowCells, T> parse) where T : class
{
    private readonly Dictionary<int, T?> _records = [];
    private readonly List<int> _keys = [];
    private readonly HashSet<int> _missing = [];
    private Dictionary<int, RowCells>? _rows;
    private int _reload;

    public string Name { get; } = name;

    /// <summary>The keys in the order of the file.</summary>
    public IReadOnlyList<int> Keys
    {
        get
        {
            EnsureLoaded();
            return _keys;
        }
    }

    public int Count => Keys.Count;

    public bool Contains(int id) => EnsureLoaded().ContainsKey(id);

    /// <summary>Whether the table lacks the id and nobody has been told: some ids are asked for with every strike.</summary>
    public bool IsNewlyMissing(int id) => !Contains(id) && _missing.Add(id);

    /// <summary>None for an id that the table lacks, or whose row can't be read.</summary>
    public T? Get(int id)
    {
        DropIfReloaded();
        if (_records.TryGetValue(id, out T? record))
            return record;
        if (!EnsureLoaded().TryGetValue(id, out RowCells? row))
            return null;

        if (row.Count < columns)
            Log.Error($"{Name}: the row {id} has {row.Count} cells instead of {columns}");
        else
            record = Parse(id, row);
        _records.Add(id, record);
        return record;
    }

    /// <summary>Reports an id that the table lacks. A row that can't be read has been reported itself.</summary>
    public T? Find(int id, string missing)
    {
        if (!Contains(id))
            Log.Error(missing + id);
        return Get(id);
    }

    private T? Parse(int id, RowCells row)
    {
        try
        {
            return parse(row);
        }
        catch (Exception e) when (e is FormatException or OverflowException or IndexOutOfRangeException)
        {
            Log.Error($"{Name}: the row {id} can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Reads the rows now instead of at the first question; a table that doesn't exist is empty and logged.</summary>
    public void Load()
    {
        _rows = null;
        EnsureLoaded();
    }

    private void DropIfReloaded()
    {
        if (!DesignDataLoader.WasReloaded(Name, ref _reload))
            return;
        _rows = null;
        _records.Clear();
        _missing.Clear();
    }

    private Dictionary<int, RowCells> EnsureLoaded()
    {
        DropIfReloaded();
        if (_rows != null)
            return _rows;

        _rows = [];
        _keys.Clear();
        _records.Clear();
        foreach (string[] cells in DesignDataLoader.LoadIfPresent($"Assets/Res/Config/{Name}.txt"))
        {
            var row = new RowCells(cells, Name);
            if (!StringUtils.Parse(row.Text(0), out int id))
                continue;
            if (_rows.TryAdd(id, row))
                _keys.Add(id);
            else
                Log.Error($"{Name}: the id {id} stands there twice, the first row counts");
        }
        return _rows;
    }
}

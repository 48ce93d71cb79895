namespace CSCommon.Buff;

/// <summary>The buff table. A row is parsed when it is first asked for; live buffs are copies of its record.</summary>
public class BuffFactory
{
    private const string Table = "Buff";

    private readonly Dictionary<(int Id, int Level), RowCells> _buffRawData = [];

    /// <summary>None for a buff that the table lacks: it is reported once, not with every hit that should bring it.</summary>
    private readonly Dictionary<(int Id, int Level), BuffData?> _buffConfig = [];

    private int _reload;

    public BuffFactory() => ReadBuffConfig();

    public BuffData? GetBuffConfig(int id, int level)
    {
        if (DesignDataLoader.WasReloaded(Table, ref _reload))
            ReadBuffConfig();
        if (_buffConfig.TryGetValue((id, level), out BuffData? buff))
            return buff;
        if (_buffRawData.Remove((id, level), out RowCells? row))
            buff = new BuffData(row);
        else
            Log.Error("找不到 Buff 配置， id：" + id + " level: " + level);
        _buffConfig.Add((id, level), buff);
        return buff;
    }

    private void ReadBuffConfig()
    {
        _buffRawData.Clear();
        _buffConfig.Clear();
        foreach (RowCells row in DesignRows.Read(Table, BuffData.Columns))
        {
            if (!_buffRawData.TryAdd((row.Int(0), row.Int(1)), row))
                Log.Error($"Buff: the row {row.Text(0)} level {row.Text(1)} stands there twice, the first one counts");
        }
    }
}

namespace CSCommon.Buff;

/// <summary>The buff table. A row is parsed when it is first asked for; live buffs are copies of its record.</summary>
public class BuffFactory
{
    private const string Table = "Buff";

    private readonly Dictionary<(int Id, int Level), string[]> _buffRawData = [];
    private readonly Dictionary<(int Id, int Level), BuffData> _buffConfig = [];
    private int _reload;

    public BuffFactory() => ReadBuffConfig();

    public BuffData? GetBuffConfig(int id, int level)
    {
        if (DesignDataLoader.WasReloaded(Table, ref _reload))
            ReadBuffConfig();
        if (_buffConfig.TryGetValue((id, level), out BuffData? buff))
            return buff;
        if (!_buffRawData.Remove((id, level), out string[]? cells))
        {
            Log.Error("找不到 Buff 配置， id：" + id + " level: " + level);
            return null;
        }
        buff = new BuffData(cells);
        _buffConfig.Add((id, level), buff);
        return buff;
    }

    private void ReadBuffConfig()
    {
        _buffRawData.Clear();
        _buffConfig.Clear();
        foreach (string[] cells in DesignDataLoader.LoadIfPresent($"Assets/Res/Config/{Table}.txt"))
        {
            if (cells.Length < BuffData.Columns)
            {
                Log.Error($"Buff: the row {cells[0]} has {cells.Length} cells instead of {BuffData.Columns}");
                continue;
            }
            var row = new RowCells(cells);
            if (!_buffRawData.TryAdd((row.Int(0), row.Int(1)), cells))
                Log.Error($"Buff: the row {cells[0]} level {cells[1]} stands there twice, the first one counts");
        }
    }
}

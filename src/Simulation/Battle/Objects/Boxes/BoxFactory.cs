namespace CSCommon.Box.Data;

/// <summary>The tables of the treasure boxes.</summary>
public class BoxFactory
{
    private const int SpecialItemCount = 5;

    private readonly DesignTable<BoxConfig> _boxConfig = new("Box", BoxConfig.Columns, row => new(row));
    private readonly GroupedTable<BoxSpawnerData> _spawnerConfig = new("BoxSpawner", BoxSpawnerData.Columns, row => new(row));
    private readonly GroupedTable<BoxItemData> _boxItemConfig = new("BoxItem", BoxItemData.Columns, row => new(row));
    private readonly Dictionary<int, List<BoxSpecialItemData>> _boxSpecialItemConfig = [];
    private int _lastRank;

    public BoxFactory() => ReadBoxSpecialItemConfig();

    public BoxConfig? GetBoxConfig(int id) => id == 0 ? null : _boxConfig.Find(id, "找不到宝箱配置， id：");

    /// <summary>The timeline of that id; none for 0.</summary>
    public List<BoxSpawnerData>? GetSpawnerConfig(int id) => id == 0 ? null : _spawnerConfig.Find(id, "找不到刷宝箱配置， id：");

    /// <summary>What a kind of box may hold.</summary>
    public List<BoxItemData>? GetBoxItemConfig(int id) =>
        id == 0 ? null : _boxItemConfig.Find(id, "找不到刷宝箱里面的物品掉落权重配置， id：");

    /// <summary>The special items for a place in the order of power, from 0; the last ones share a row.</summary>
    public List<BoxSpecialItemData>? GetSpecialItemList(int rank) =>
        _boxSpecialItemConfig.GetValueOrDefault(rank + 1) ?? _boxSpecialItemConfig.GetValueOrDefault(_lastRank);

    // The first row names the items, each other row their weights for one rank.
    private void ReadBoxSpecialItemConfig()
    {
        List<RowCells> rows = DesignRows.Read("BoxSpecialItem", SpecialItemCount + 1);
        foreach (RowCells row in rows.Skip(1))
        {
            var items = new List<BoxSpecialItemData>();
            int sum = 0;
            for (int k = 1; k <= SpecialItemCount; k++)
                items.Add(new(rows[0].Int(k), sum += row.Int(k)));
            int rank = row.Int(0);
            _boxSpecialItemConfig[rank] = items;
            _lastRank = int.Max(_lastRank, rank);
        }
    }
}

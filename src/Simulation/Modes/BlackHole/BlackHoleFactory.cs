/*
 * Gives access to the mode's settings, gold kinds and levels, and reads the layout files that
 * place the gold. The constructor flags the last level as the maximum, which ends the climb, and
 * keeps it as the fallback for unknown levels. With an empty level table there is no fallback, and
 * a level lookup can give null. A layout is loaded anew at each call.
 */
namespace CSCommon.BlackHole.Data;

public class BlackHoleFactory
{
    private readonly DesignTable<BlackHoleConfig> _blackHoleConfig =
        new("PworldBlackHoleDef", BlackHoleConfig.Columns, cells => new BlackHoleConfig(cells));

    private readonly DesignTable<GoldConfig> _goldConfig =
        new("BlackHoleGold", GoldConfig.Columns, cells => new GoldConfig(cells));

    private readonly DesignTable<BlackHoleLevelData> _levelConfig =
        new("BlackHoleLevel", BlackHoleLevelData.Columns, cells => new BlackHoleLevelData(cells));

    private readonly BlackHoleLevelData? _maxLevel;

    public BlackHoleFactory()
    {
        if (_levelConfig.Count == 0)
            return;
        // The last key is taken for the highest level, so the keys have to be in ascending order.
        _maxLevel = _levelConfig.Get(_levelConfig.Keys[^1]);
        if (_maxLevel != null)
            _maxLevel.IsMaxLevel = true;
    }

    public BlackHoleConfig? GetConfig(int id) => _blackHoleConfig.Find(id, "找不到 黑洞 配置 ");

    /// <summary>The highest level stands for one that the table lacks.</summary>
    public BlackHoleLevelData? GetLevelConfig(int level) => _levelConfig.Find(level, "黑洞找不到这个等级的配置：") ?? _maxLevel;

    /// <summary>
    /// Id 0 gives null without a lookup.
    /// </summary>
    public GoldConfig? GetGoldConfig(int id) => id == 0 ? null : _goldConfig.Find(id, "找不到黑洞金币配置， id：");

    public List<GoldLayoutData> LoadGoldLayout(int layoutId)
    {
        List<GoldLayoutData> pieces = [];
        foreach (string[] cells in DesignDataLoader.Load($"Assets/Res/Config/GoldLayout{layoutId}.txt"))
        {
            // A short row is logged and skipped, so the other pieces still load; cells beyond the
            // second are ignored.
            if (cells.Length < 2)
            {
                Log.Error($"GoldLayout{layoutId}: a row has {cells.Length} cells instead of 2");
                continue;
            }
            var row = new RowCells(cells, $"GoldLayout{layoutId}");
            StringUtils.Parse(row.Text(1), out fix3 position);
            pieces.Add(new GoldLayoutData(row.Int(0), position));
        }
        return pieces;
    }
}

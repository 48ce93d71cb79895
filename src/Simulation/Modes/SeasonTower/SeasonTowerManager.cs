/*
 * Finds a floor of the season's tower by its id in the design table.
 */
namespace CSCommon.SeasonTower.Data;

public class SeasonTowerManager
{
    private readonly DesignTable<SeasonTowerData> _floors = new("SeasonChapterDef", SeasonTowerData.Columns, cells => new(cells));

    public SeasonTowerData? GetTowerConfig(int id) => _floors.Find(id, "找不到赛季爬塔配置 ");
}

namespace CSCommon.CampTower.Data;

public class CampTowerManager
{
    private readonly DesignTable<CampTowerData> _floors = new("CampTower", CampTowerData.Columns, cells => new(cells));

    public CampTowerData? GetTowerConfig(int id) => _floors.Find(id, "找不到阵营爬塔配置 ");
}

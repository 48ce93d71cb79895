/*
 * Loads the global boss table and gives GlobalBossProxy its row by id.
 */
namespace CSCommon.GlobalBoss.Data;

public class GlobalBossManager
{
    private readonly DesignTable<GlobalBossData> _rows = new("CSBossDef", GlobalBossData.Columns, cells => new(cells));

    public GlobalBossData? GetConfig(int id) => _rows.Find(id, "找不到 全服boss配置数据， id：");
}

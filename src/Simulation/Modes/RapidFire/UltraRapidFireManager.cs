/*
 * Finds a rapid-fire battle's row by id, for the battle itself or a grade.
 */
namespace CSCommon.UltraRapidFire.Data;

public class UltraRapidFireManager
{
    private readonly DesignTable<UltraRapidFireData> _rows = new("UltraRapidFire", UltraRapidFireData.Columns, cells => new(cells));

    public UltraRapidFireData? GetConfig(int id) => _rows.Find(id, "找不到 无限火力 配置， id：");
}

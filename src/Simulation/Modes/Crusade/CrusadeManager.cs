namespace CSCommon.Crusade.Data;

public class CrusadeManager
{
    private readonly DesignTable<CrusadeData> _rows = new("PworldDPSDummyDef", CrusadeData.Columns, cells => new(cells));

    public CrusadeData? GetConfig(int id) => _rows.Find(id, "找不到 打桩副本配置数据， id：");
}

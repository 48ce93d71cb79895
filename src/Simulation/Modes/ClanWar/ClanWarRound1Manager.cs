namespace CSCommon.ClanWarRound1.Data;

public class ClanWarRound1Manager
{
    private readonly DesignTable<ClanWarRound1Data> _rows = new("ClanWarRound1", ClanWarRound1Data.Columns, cells => new(cells));

    public ClanWarRound1Data? GetConfig(int id) => _rows.Find(id, "找不到第一轮工会战配置 ");
}

namespace CSCommon.ClanWarRound2.Data;

public class ClanWarRound2Manager
{
    private readonly DesignTable<ClanWarRound2Data> _rows = new("ClanWarRound2", ClanWarRound2Data.Columns, cells => new(cells));

    public ClanWarRound2Data? GetConfig(int id) => _rows.Find(id, "找不到第二轮工会战配置 ");
}

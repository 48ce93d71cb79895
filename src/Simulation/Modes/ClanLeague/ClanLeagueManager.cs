namespace CSCommon.ClanLeague.Data;

public class ClanLeagueManager
{
    private readonly DesignTable<ClanLeaguePropertyData> _properties =
        new("ClanLeagueProperty", ClanLeaguePropertyData.Columns, cells => new(cells));

    public ClanLeaguePropertyData? GetPropertyConfig(int id)
    {
        ClanLeaguePropertyData? row = _properties.Get(id);
        if (row == null)
            Log.Info("找不到 工会联赛属性配置， id：" + id);
        return row;
    }
}

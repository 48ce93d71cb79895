namespace CSCommon.ClanBrawl.Data;

public class ClanBrawlManager
{
    private readonly DesignTable<ClanBrawlPropertyData> _properties =
        new("ClanBrawlProperty", ClanBrawlPropertyData.Columns, cells => new(cells));

    private readonly DesignTable<ClanBrawlRoundData> _rounds = new("ClanBrawlRound", ClanBrawlRoundData.Columns, cells => new(cells));
    private ClanBrawlData? _config;

    public ClanBrawlData Config => _config ??= ReadConfig();

    public ClanBrawlPropertyData? GetPropertyConfig(int id)
    {
        ClanBrawlPropertyData? row = _properties.Get(id);
        if (row == null)
            Log.Info("找不到 工会乱斗属性配置， id：" + id);
        return row;
    }

    public ClanBrawlRoundData? GetRoundConfig(int round) => _rounds.Get(round);

    private static ClanBrawlData ReadConfig()
    {
        var misc = new ArenaMiscTable("SmashMiscDef", "公会乱斗杂项解析错误 ");
        return new(misc.Get(23), fix.FloorToInt(misc.Get(24)));
    }
}

namespace CSCommon.Championship.Data;

public class ChampionshipManager
{
    private ChampionshipData? _config;

    public ChampionshipData Config => _config ??= ReadConfig();

    private static ChampionshipData ReadConfig()
    {
        var misc = new ArenaMiscTable("ArenaChamMiscDef", "锦标赛杂项解析错误 ");
        return new(misc.Get(15), fix.FloorToInt(misc.Get(16)));
    }
}

namespace CSCommon.ClanBoss.Data;

public class ClanBossManager
{
    private readonly DesignTable<ClanBossData> _bosses = new("ClanLegionPworldDef", ClanBossData.Columns, cells => new(cells));
    private readonly DesignTable<ClanBossPollData> _polls = new("ClanBossPollDef", ClanBossPollData.Columns, cells => new(cells));

    private readonly GroupedTable<ClanBossHpThresholdData> _thresholds =
        new("DamageCntReward", ClanBossHpThresholdData.Columns, cells => new(cells));

    public ClanBossPollData? GetBossPollConfig(int id) => _polls.Find(id, "找不到公会ClanBossPollDef数据， id：");

    public ClanBossData? GetBossConfig(int id) => _bosses.Find(id, "找不到公会boss数据， id：");

    /// <summary>The steps in the order in which they are passed.</summary>
    public List<ClanBossHpThresholdData>? GetHpThresholdConfig(int group) => _thresholds.Find(group, "找不到公会 DamageCntReward数据， id：");
}

/*
 * Supplies what an arena fight is set up from: settings built once, on construction, from three
 * entries of the misc table, and robot opponents looked up by id.
 */
namespace CSCommon.Arena.Data;

public class ArenaManager
{
    private readonly DesignTable<ArenaRobotData> _robots = new("ArenaAiDef", ArenaRobotData.Columns, cells => new(cells));

    public ArenaManager()
    {
        var misc = new ArenaMiscTable("ArenaMiscDef");
        Config = new(misc.Get(15), fix.FloorToInt(misc.Get(16)), misc.Get(17));
    }

    public ArenaData Config { get; }

    public ArenaRobotData? GetRobotConfig(int id) => _robots.Find(id, "竞技场找不到机器人id：");
}

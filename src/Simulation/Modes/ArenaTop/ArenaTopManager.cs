/*
 * Serves the arena's battle setting, read from the misc table on first use and then kept, and its
 * opponents by id.
 */
namespace CSCommon.ArenaTop.Data;

public class ArenaTopManager
{
    private readonly DesignTable<ArenaTopRobotData> _robots = new("ArenaTopRobotDef", ArenaTopRobotData.Columns, cells => new(cells));
    private ArenaTopData? _config;

    public ArenaTopData Config => _config ??= ReadConfig();

    public ArenaTopRobotData? GetRobotConfig(int id) => _robots.Find(id, "竞技场找不到机器人id：");

    private static ArenaTopData ReadConfig()
    {
        // Entry 2 is the time and entry 3 the map id, floored from a fix.
        var misc = new ArenaMiscTable("ArenaTopMiscDef");
        return new(misc.Get(2), fix.FloorToInt(misc.Get(3)));
    }
}

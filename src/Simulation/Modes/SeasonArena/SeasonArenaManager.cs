/*
 * Holds the season arena's design data: robots found by id, and a time and map read once from misc
 * rows 15 and 16, the map id floored from a fixed-point number.
 */
namespace CSCommon.SeasonArena.Data;

public class SeasonArenaManager
{
    private readonly DesignTable<ArenaTopRobotData> _robots = new("ArenaSeasonAiDef", ArenaTopRobotData.Columns, cells => new(cells));

    public SeasonArenaManager()
    {
        var misc = new ArenaMiscTable("ArenaSeasonMiscDef");
        Config = new(misc.Get(15), fix.FloorToInt(misc.Get(16)));
    }

    public SeasonArenaData Config { get; }

    public ArenaTopRobotData? GetRobotConfig(int id) => _robots.Find(id, "竞技场找不到机器人id：");
}

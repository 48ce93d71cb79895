/*
 * Holds the tables of the wars and of their dragons and looks up rows by id; a lookup may give
 * null, which callers have to check.
 */
namespace CSCommon.MidRoadWar.Data;

public class MidRoadWarManager
{
    private readonly DesignTable<MidRoadWarData> _dungeons = new("MidRoadWarDef", MidRoadWarData.Columns, cells => new(cells));
    private readonly DesignTable<DragonData> _dragons = new("MidRoadWarDragon", DragonData.Columns, cells => new(cells));

    public MidRoadWarData? GetDungeonConfig(int id) => _dungeons.Find(id, "找不到 中路大乱斗 配置， id：");

    public DragonData? GetDragonConfig(int id) => _dragons.Find(id, "找不到 中路大乱斗 龙 配置, id: ");
}

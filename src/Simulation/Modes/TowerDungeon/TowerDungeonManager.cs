namespace CSCommon.TowerDungeon.Data;

public class TowerDungeonManager
{
    private readonly DesignTable<TowerDungeonData> _dungeons = new("TowerDungeon", TowerDungeonData.Columns, cells => new(cells));

    public TowerDungeonData? GetDungeonConfig(int id) => _dungeons.Find(id, "找不到爬塔副本配置 ");
}

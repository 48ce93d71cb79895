/*
 * Reads the equipment dungeon table and finds its rows by id for the battle, refusing a row whose
 * conditions are incomplete.
 */
namespace CSCommon.EquipmentDungeon.Data;

public class EquipmentDungeonManager
{
    private readonly DesignTable<EquipmentDungeonData> _rows = new("EquipmentDungeon", EquipmentDungeonData.Columns, Parse);

    public EquipmentDungeonData? GetDungeonConfig(int id) => _rows.Find(id, "找不到装备副本配置 ");

    private static EquipmentDungeonData Parse(RowCells cells)
    {
        var dungeon = new EquipmentDungeonData(cells);
        // The check is a property of the finished row, so it can't run before the constructor.
        return dungeon.HasAllConditions ? dungeon : throw new FormatException("a condition is missing, or some of its numbers");
    }
}

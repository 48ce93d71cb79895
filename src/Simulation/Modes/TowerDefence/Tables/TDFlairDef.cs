namespace CSCommon.TowerDefence.Data;

/// <summary>A player's talent.</summary>
public sealed class TDFlairDef(RowCells cells)
{
    public const int Columns = 6;

    public int ID { get; } = cells.Int(0);
    public int Group { get; } = cells.Int(1);
    public FlairTypeEnum FlairType { get; } = (FlairTypeEnum)cells.Int(2);
    public int PowrldType { get; } = cells.Int(3);
    public int[]? Item { get; } = cells.Ints(4);
    public int[]? RogueIds { get; } = cells.Ints(5);
}

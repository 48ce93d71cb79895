namespace CSCommon.MidRoadWar.Data;

/// <summary>The monster groups that make up a dragon.</summary>
public sealed class DragonData(RowCells cells)
{
    public const int Columns = 2;

    public int Id { get; } = cells.Int(0);
    public int[]? MonsterGroup { get; } = cells.Ints(1);
}

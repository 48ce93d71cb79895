namespace CSCommon.TowerDefence.Data;

/// <summary>The heroes that a stage lends.</summary>
public sealed class TowerDefenceTempHeroDef(RowCells cells)
{
    public const int Columns = 2;

    public int Id { get; } = cells.Int(0);
    public int[]? HeroIds { get; } = cells.Ints(1);
}

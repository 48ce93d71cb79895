namespace CSCommon.TowerDefence.Data;

/// <summary>Something that happens in a room.</summary>
public sealed class TowerDefenceEventDef(RowCells cells)
{
    public const int Columns = 2;

    public int Id { get; } = cells.Int(0);

    /// <summary>Items with their counts.</summary>
    public fix2[] EndItem { get; } = cells.WholePairs(1);
}

namespace CSCommon.TowerDefence.Data;

/// <summary>One round of a stage: a day and its night.</summary>
public sealed class TowerDefenceStageDef(RowCells cells)
{
    public const int Columns = 7;

    /// <summary>The stage.</summary>
    public int ID { get; set; } = cells.Int(0);

    /// <summary>Counts from 1.</summary>
    public int Round { get; set; } = cells.Int(1);
    public int WaveGroup { get; set; } = cells.Int(2);
    public int WayPointId { get; set; } = cells.Int(3);
    public int AddCoin { get; } = cells.Int(4);
    public int AddRogueCoin { get; } = cells.Int(5);

    /// <summary>Abilities that come with the round.</summary>
    public int[]? Rogues { get; } = cells.Ints(6);
}

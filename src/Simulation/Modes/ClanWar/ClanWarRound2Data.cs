namespace CSCommon.ClanWarRound2.Data;

public sealed class ClanWarRound2Data(RowCells cells) : ClanWarData(cells, 7)
{
    public const int Columns = 16;

    /// <summary>The monsters whose death decides the battle.</summary>
    public int[]? Crystal { get; } = cells.Ints(6);
}

namespace CSCommon.ClanBrawl.Data;

/// <summary>What the attacker's living heroes get back before a round.</summary>
public sealed class ClanBrawlRoundData(RowCells cells)
{
    public const int Columns = 3;

    /// <summary>Counted from 1.</summary>
    public int Round { get; } = cells.Int(0);

    /// <summary>Share of the maximum hit points.</summary>
    public fix Hp { get; } = cells.Fix(1);
    public int Soldiers { get; } = cells.Int(2);
}

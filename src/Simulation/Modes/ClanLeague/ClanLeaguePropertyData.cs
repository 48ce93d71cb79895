namespace CSCommon.ClanLeague.Data;

/// <summary>What a side's energy does to its units.</summary>
public sealed class ClanLeaguePropertyData(RowCells cells) : SideStrengthData(cells)
{
    public const int Columns = 4;

    /// <summary>Factor on every gain of anger.</summary>
    public fix Anger { get; } = cells.Fix(3);
}

namespace CSCommon.ClanBrawl.Data;

/// <summary>What the attacker's energy does to its units.</summary>
public sealed class ClanBrawlPropertyData(RowCells cells) : SideStrengthData(cells)
{
    public const int Columns = 3;
}

namespace CSCommon.SandTableFight.Data;

/// <summary>What a side's morale does to its units.</summary>
public sealed class SandTableFightPropertyData(RowCells cells) : SideStrengthData(cells)
{
    public const int Columns = 4;

    public fix Anger { get; } = cells.Fix(3);
}

namespace CSCommon.MysteryLand.Data;

/// <summary>A rift: where it may open, and who fights in it.</summary>
public sealed class MysteryLandData(RowCells cells)
{
    public const int Columns = 13;

    private readonly PowerByStar _standardPower = new(cells.Longs(8));

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int[] StageStyle { get; } = cells.Ints(2) ?? [];
    public int[] StageFeature { get; } = cells.Ints(3) ?? [];

    // Used when the feature names none.
    public int SoldierSpawnerId { get; } = cells.Int(4);
    public int BoxSpawnerId { get; } = cells.Int(5);

    /// <summary>Sizes of piles, each with the scale of its picture.</summary>
    public fix2[]? SplitCurrency { get; } = cells.Fix2s(6);
    public fix2[]? SplitTecPoint { get; } = cells.Fix2s(7);

    /// <summary>For each robot the range of its share of the standard power.</summary>
    public fix2[]? PowerOffset { get; } = cells.Fix2s(9);
    public int RobotId { get; } = cells.Int(10);

    /// <summary>Robots against a single player.</summary>
    public int RobotCount { get; } = SeasonStageData.OddRobotCount(cells.Int(0), cells.Int(11));
    public fix PowerScaling { get; } = cells.Fix(12);

    public long GetStandardPower(int star) => _standardPower[star];
}

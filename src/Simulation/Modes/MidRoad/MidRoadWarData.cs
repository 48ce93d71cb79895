/*
 * Turns one table row into read-only values, reading the cells by fixed column number once, when
 * the row is built. MidRoadWarManager creates the rows and hands them out by id.
 */
namespace CSCommon.MidRoadWar.Data;

/// <summary>A mid-road war. Its id is also the stage of the grades whose robots are measured by it.</summary>
public sealed class MidRoadWarData(RowCells cells) : ICrystalConfig
{
    /// <summary>
    /// The highest column read below is 16, so a further cell needs a higher count here.
    /// </summary>
    public const int Columns = 17;

    /// <summary>
    /// One number for each star; GetStandardPower picks from it.
    /// </summary>
    private readonly PowerByStar _standardPower = new(cells.Longs(3));

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public fix2[]? PowerOffset { get; } = cells.Fix2s(4);
    public int RobotId { get; } = cells.Int(5);
    public int RobotCount { get; } = cells.Int(6);
    public int BoxSpawnerId { get; } = cells.Int(7);
    public int[]? Crystal { get; } = cells.Ints(8);
    public int[]? WildMonsterGroup { get; } = cells.Ints(9);
    public int[]? HintMonster { get; } = cells.Ints(10);

    /// <summary>One of them comes.</summary>
    public int[]? Dragons { get; } = cells.Ints(11);
    public int[]? BuildingGroups { get; } = cells.Ints(12);
    public int InitialSoldiers { get; } = cells.Int(13);
    /// <summary>
    /// Column 15 is read twice, here to build the waits and below as ReviveTimes, so both follow
    /// the same cell.
    /// </summary>
    public RevivalWaits ReviveTime { get; } = new(cells, 14, cells.Int(15));
    public int ReviveTimes { get; } = cells.Int(15);
    public fix PowerScaling { get; } = cells.Fix(16);

    public long GetStandardPower(int star) => _standardPower[star];
}

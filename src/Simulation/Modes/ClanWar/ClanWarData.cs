namespace CSCommon.Stage;

/// <summary>What the rows of both rounds of a clan war have in common.</summary>
/// <param name="column">Where the monsters stand; what follows them is the same in both tables.</param>
public abstract class ClanWarData(RowCells cells, int column) : IRevivalConfig
{
    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public int InitialSoldiers { get; } = cells.Int(3);
    public int RobotId { get; } = cells.Int(4);
    public int BoxSpawnerId { get; } = cells.Int(5);
    public int[]? WildMonsterGroup { get; } = cells.Ints(column);
    public int[]? BuildingGroups { get; } = cells.Ints(column + 1);
    public RevivalWaits ReviveTime { get; } = new(cells, column + 2, cells.Int(column + 3));
    public int ReviveTimes { get; } = cells.Int(column + 3);
    public StageStyleData.PoisonInfo Poison { get; } = StageStyleData.PoisonInfo.Read(cells, column + 4);
}

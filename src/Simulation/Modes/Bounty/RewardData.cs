namespace CSCommon.Reward.Data;

/// <summary>A bounty dungeon.</summary>
public sealed class RewardData(RowCells cells) : ICrystalConfig
{
    public const int Columns = 17;

    private readonly PowerByStar _standardPower = new(cells.Longs(4));

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public int BoxSpawnerId { get; } = cells.Int(3);
    public fix2[]? PowerOffset { get; } = cells.Fix2s(5);
    public int RobotId { get; } = cells.Int(6);

    /// <summary>Seconds until the robots begin to act.</summary>
    public fix RobotAwake { get; } = cells.Fix(7);
    public int RobotCount { get; } = cells.Int(8);

    /// <summary>The monsters whose death decides the battle.</summary>
    public int[]? Crystal { get; } = cells.Ints(9);
    public int[]? WildMonsterGroup { get; } = cells.Ints(10);
    public int[]? HintMonster { get; } = cells.Ints(11);
    public int[]? BuildingGroups { get; } = cells.Ints(12);
    public int InitialSoldiers { get; } = cells.Int(13);
    public RevivalWaits ReviveTime { get; } = new(cells, 14, cells.Int(15));

    /// <summary>How often a troop comes back.</summary>
    public int ReviveTimes { get; } = cells.Int(15);
    public fix PowerScaling { get; } = cells.Fix(16);

    public long GetStandardPower(int star) => _standardPower[star];
}

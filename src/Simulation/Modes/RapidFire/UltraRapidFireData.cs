namespace CSCommon.UltraRapidFire.Data;

/// <summary>A rapid-fire battle. Its id is also the grade whose robots are measured by it.</summary>
public sealed class UltraRapidFireData(RowCells cells) : ICampConfig
{
    public const int Columns = 17;

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public long Power { get; } = cells.Long(3);
    public fix2[]? PowerOffset { get; } = cells.Fix2s(4);

    /// <summary>What every living hero gains each second.</summary>
    public fix AngerRecovery { get; } = cells.Fix(5);
    public int InitialSoldiers { get; } = cells.Int(6);
    public int RobotCount { get; } = cells.Int(7);
    public int RobotId { get; } = cells.Int(8);
    public RevivalWaits ReviveTime { get; } = new(cells, 9);
    public int BoxSpawnerId { get; } = cells.Int(10);
    public int[]? BuildingGroups { get; } = cells.Ints(11);
    public StageStyleData.PoisonInfo Poison { get; } = StageStyleData.PoisonInfo.Read(cells, 12);
}

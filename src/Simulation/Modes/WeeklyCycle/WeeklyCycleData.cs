namespace CSCommon.WeeklyCycle.Data;

/// <summary>A week's challenge.</summary>
public sealed class WeeklyCycleData(RowCells cells) : IHuntConfig
{
    public const int Columns = 7;

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public long Power { get; } = cells.Long(3);
    public int RobotId { get; } = cells.Int(4);

    /// <summary>Of each hero, by line-up; the list starts again where it ends.</summary>
    public int[]? InitialSoldiers { get; } = cells.Ints(5);
    public int[]? MonsterGroups { get; } = cells.Ints(6);
}

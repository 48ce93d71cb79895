namespace CSCommon.GlobalBoss.Data;

/// <summary>A boss that the whole server fights.</summary>
public sealed class GlobalBossData(RowCells cells) : IHuntConfig
{
    public const int Columns = 10;

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public long Power { get; } = cells.Long(3);
    public int RobotId { get; } = cells.Int(4);

    /// <summary>Of each hero, by line-up; the list starts again where it ends.</summary>
    public int[]? InitialSoldiers { get; } = cells.Ints(5);
    public int[]? MonsterGroups { get; } = cells.Ints(6);
    public float CameraSize { get; } = cells.Float(7);

    /// <summary>The middle of the ground that the troops may not leave, and its size; no middle for no limit.</summary>
    public fix2 CameraPosition { get; } = cells.Fix2(8);
    public fix2 PositionConstraint { get; } = cells.Fix2(9);

    public bool FreezeCamera => CameraPosition != fix2.zero;
}

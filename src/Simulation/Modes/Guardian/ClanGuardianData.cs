namespace CSCommon.ClanGuardian.Data;

/// <summary>A main city that a clan defends.</summary>
public sealed class ClanGuardianData(RowCells cells) : IRevivalConfig
{
    public const int Columns = 13;

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public float CameraSize { get; } = cells.Float(3);

    /// <summary>What the monsters are scaled by, before the server's factor.</summary>
    public long Power { get; } = cells.Long(4);
    public int InitialSoldiers { get; } = cells.Int(5);
    public int BoxSpawnerId { get; } = cells.Int(6);
    public RevivalWaits ReviveTime { get; } = new(cells, 7);

    /// <summary>The monster groups of the city. The first of them is what is defended.</summary>
    public int[]? MainCity { get; } = cells.Ints(8);
    public int WaveGroup { get; } = cells.Int(9);
    public int WayPointId { get; } = cells.Int(10);
    public int RobotId { get; } = cells.Int(11);

    /// <summary>How far around the city troops go for monsters.</summary>
    public fix ProtectionRadius { get; } = cells.Fix(12);
}

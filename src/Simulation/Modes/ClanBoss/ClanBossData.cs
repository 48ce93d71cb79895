namespace CSCommon.ClanBoss.Data;

public sealed class ClanBossData(RowCells cells) : IHuntConfig
{
    public const int Columns = 9;

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public float CameraSize { get; } = cells.Float(3);
    public long Power { get; } = cells.Long(4);
    public int InitialSoldiers { get; } = cells.Int(5);
    public int RobotId { get; } = cells.Int(6);

    /// <summary>The monster whose death wins the battle.</summary>
    public int BossId { get; } = cells.Int(7);
    public int[]? MonsterGroups { get; } = cells.Ints(8);
}

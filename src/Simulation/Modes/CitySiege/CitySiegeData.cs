namespace CSCommon.CitySiege.Data;

public sealed class CitySiegeData(RowCells cells) : IHuntConfig
{
    public const int Columns = 9;

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);
    public long Power { get; } = cells.Long(3);
    public int InitialSoldiers { get; } = cells.Int(4);
    public int RobotId { get; } = cells.Int(5);
    public int[]? MonsterGroups { get; } = cells.Ints(6);

    /// <summary>Monsters whose hit points are reported.</summary>
    public int[]? BossId { get; } = cells.Ints(7);

    /// <summary>The monster whose death wins the battle.</summary>
    public int PassBossId { get; } = cells.Int(8);
}

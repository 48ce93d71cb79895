namespace CSCommon.BlackHole.Data;

public sealed class BlackHoleConfig(RowCells cells) : IBattleConfig
{
    public const int Columns = 8;

    public int Id { get; } = cells.Int(0);
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);

    /// <summary>What every hole begins with, and what a hole's suction is a share of.</summary>
    public int InitialGold { get; } = cells.Int(3);

    /// <summary>For the menus.</summary>
    public int PassGold { get; } = cells.Int(4);
    public int GoldLayout { get; } = cells.Int(5);
    public int BoxSpawnerId { get; } = cells.Int(6);

    /// <summary>Holes besides one; robots fill up what players leave.</summary>
    public int RobotCount { get; } = cells.Int(7);
}

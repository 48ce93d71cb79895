namespace CSCommon.SeasonTower.Data;

/// <summary>A floor of the season's tower; its lists have an entry for each robot troop.</summary>
public class SeasonTowerData(RowCells cells) : IBattleConfig
{
    public const int Columns = 5;

    public int Id { get; } = cells.Int(0);
    public int MapId { get; } = cells.Int(1);
    public fix Time { get; } = cells.Fix(2);
    public long[]? Power { get; } = cells.Longs(3);
    public int[]? RobotId { get; } = cells.Ints(4);
}

namespace CSCommon.CampTower.Data;

/// <summary>A floor of the camp's tower.</summary>
public class CampTowerData(RowCells cells) : IBattleConfig
{
    public const int Columns = 5;

    public int Id { get; } = cells.Int(0);
    public int MapId { get; } = cells.Int(1);
    public fix Time { get; } = cells.Fix(2);

    /// <summary>The robot's power, and that of the floor's monsters.</summary>
    public long Power { get; } = cells.Long(3);
    public int RobotId { get; } = cells.Int(4);
}

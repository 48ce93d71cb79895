namespace CSCommon.Arena.Data;

/// <summary>An opponent of the arena who is no player.</summary>
public class ArenaRobotData(RowCells cells)
{
    public const int Columns = 5;

    public int Id { get; } = cells.Int(0);
    public long Power { get; } = cells.Long(1);
    public int RobotId { get; } = cells.Int(2);

    /// <summary>Shown as it stands.</summary>
    public string Name { get; } = cells.Text(3);
    public int HeadId { get; } = cells.Int(4);
    public string Province => "";
}

namespace CSCommon.ArenaTop.Data;

/// <summary>An opponent of several robot troops; the lists have an entry for each.</summary>
public class ArenaTopRobotData(RowCells cells)
{
    public const int Columns = 5;

    public int Id { get; } = cells.Int(0);
    public long[]? Power { get; } = cells.Longs(1);
    public int[]? RobotId { get; } = cells.Ints(2);

    /// <summary>A key of the translated texts.</summary>
    public string Name { get; } = cells.Text(3);
    public int HeadId { get; } = cells.Int(4);
    public string Province => "";
}

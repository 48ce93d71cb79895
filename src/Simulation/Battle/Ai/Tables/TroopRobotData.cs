namespace CSCommon.TroopsAI.Data;

/// <summary>A kind of robot troops. A robot takes of each list the entry of its number, starting again at the end.</summary>
public class TroopRobotData(RowCells cells)
{
    public const int Columns = 5;

    public int Id { get; } = cells.Int(0);
    public int[]? Lineup { get; } = cells.Ints(1);
    public int[]? CommonSkillId { get; } = cells.Ints(2);
    public int[]? AI { get; } = cells.Ints(3);

    /// <summary>The behaviours of lane battles.</summary>
    public int[]? CrystalAI { get; } = cells.Ints(4);
}

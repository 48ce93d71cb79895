namespace CSCommon.FightSimulate.Data;

/// <summary>Two robot troops to be tried against each other.</summary>
public class FightSimulateData(RowCells cells) : IBattleConfig
{
    public const int Columns = 9;

    public int Id { get; } = cells.Int(0);
    public int MapId { get; } = cells.Int(1);
    public fix Time { get; } = cells.Fix(2);
    public int Power { get; } = cells.Int(3);
    public int RobotId { get; } = cells.Int(4);
    public int RobotId1 { get; } = cells.Int(5);
    public int Robot1Num { get; } = cells.Int(6);
    public int Robot2Num { get; } = cells.Int(7);

    /// <summary>How many battles whoever starts them is to play.</summary>
    public int Count { get; } = cells.Int(8);
}

namespace CSCommon.NewPvp.Data;

/// <summary>A day of a shared room, and its night.</summary>
public sealed class RoomTypeDayDef(RowCells cells)
{
    public const int Columns = 6;

    /// <summary>The stage times 1000, and the day.</summary>
    public int ID { get; } = cells.Int(0);
    public int ChapterId { get; } = cells.Int(1);
    public int Day { get; } = cells.Int(2);

    /// <summary>In seconds, as the night.</summary>
    public int DayDur { get; } = cells.Int(3);
    public int NightDur { get; } = cells.Int(4);

    /// <summary>Wild monsters of the night.</summary>
    public int[]? MonsterGroups { get; } = cells.Ints(5);
}

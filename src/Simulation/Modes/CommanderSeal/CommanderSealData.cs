namespace CSCommon.CommanderSealDungeon.Data;

/// <summary>A run, which is played on one of several fields.</summary>
public sealed class CommanderSealData(RowCells cells)
{
    public const int Columns = 11;

    public int Id { get; } = cells.Int(0);

    // For the menus: who may play, and what is won.
    public int GradeLimite { get; } = cells.Int(1);
    public int[]? Reward1 { get; } = cells.Ints(4);
    public int[]? Reward2 { get; } = cells.Ints(6);
    public int[]? Reward3 { get; } = cells.Ints(8);

    /// <summary>The fields: their monsters, and beside them their maps.</summary>
    public int[] MonsterGroup { get; } = cells.Ints(2) ?? [];
    public int[] MapId { get; } = cells.Ints(3) ?? [];

    /// <summary>The squad's step forward in a frame.</summary>
    public fix Speed { get; } = cells.Fix(10);
}

namespace CSCommon.CommanderSealDungeon.Data;

/// <summary>A field: how large it is, and who begins on it.</summary>
public sealed class GroupSealDef(RowCells cells)
{
    public const int Columns = 4;

    public int MonsterGroupID { get; } = cells.Int(0);
    public fix2 MapSize { get; } = cells.Fix2(1);
    public int SoldierID { get; } = cells.Int(2);
    public int SoldierNumber { get; } = cells.Int(3);
}

namespace ClientOnly.SandTable.Data;

/// <summary>A kind of city.</summary>
public sealed class BuildingTypeConfig(RowCells cells)
{
    public const int Columns = 4;

    public int Id { get; } = cells.Int(0);

    /// <summary>The garrison; 0 is none.</summary>
    public int Npc { get; } = cells.Int(1);
    public string FightEffect { get; } = cells.Text(2);
    public float ProtectionEffectScale { get; } = cells.Float(3);
}

namespace CSCommon.Rogue;

/// <summary>An effect with its argument text, which abilities attach to units.</summary>
public sealed class CustomAbilityDef(RowCells cells)
{
    public const int Columns = 3;

    public int Id { get; } = cells.Int(0);

    /// <summary>Class name of the effect.</summary>
    public string Type { get; } = cells.Text(1);
    public string Args => cells.Text(2);
}

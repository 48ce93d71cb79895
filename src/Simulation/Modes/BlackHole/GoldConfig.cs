namespace CSCommon.BlackHole.Data;

/// <summary>A kind of gold piece.</summary>
public sealed class GoldConfig(RowCells cells)
{
    public const int Columns = 4;

    public int Id { get; } = cells.Int(0);
    public string AssetPath { get; } = cells.Text(1);

    /// <summary>Only a hole at least as large can take it.</summary>
    public fix Radius { get; } = cells.Fix(2);
    public int Value { get; } = cells.Int(3);

    /// <summary>The side of the square under which every kind is found.</summary>
    public fix Width => fix.Two;
}

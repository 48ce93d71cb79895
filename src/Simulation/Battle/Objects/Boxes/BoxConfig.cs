namespace CSCommon.Box.Data;

/// <summary>A kind of treasure box.</summary>
public class BoxConfig(RowCells cells)
{
    public const int Columns = 2;

    public int Id { get; } = cells.Int(0);
    public string AssetName { get; } = cells.Text(1);
}

namespace CSCommon.Box.Data;

/// <summary>A kind of treasure box.</summary>
public class BoxConfig
{
    public const int Columns = 2;

    public BoxConfig(string[] cells)
    {
        var row = new RowCells(cells);
        Id = row.Int(0);
        AssetName = row.Text(1);
    }

    public int Id { get; }
    public string AssetName { get; }
}

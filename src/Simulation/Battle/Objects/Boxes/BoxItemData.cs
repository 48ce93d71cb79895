namespace CSCommon.Box.Data;

/// <summary>Something that a kind of box may hold.</summary>
public class BoxItemData
{
    public const int Columns = 6;

    public BoxItemData(string[] cells)
    {
        var row = new RowCells(cells);
        BoxId = row.Int(0);
        ItemId = row.Int(1);
        IsSpecial = row.Bool(2);
        Weight = row.Int(3);
        IncWeight = row.Int(4);
        CeilTimes = row.Int(5);
    }

    public int BoxId { get; }

    /// <summary>A drop.</summary>
    public int ItemId { get; }

    /// <summary>What falls is drawn from the special items instead.</summary>
    public bool IsSpecial { get; }

    public int Weight { get; }

    /// <summary>Added for each time that the group didn't get the item.</summary>
    public int IncWeight { get; }

    /// <summary>The item comes for certain after so many times; 0 for never.</summary>
    public int CeilTimes { get; }
}

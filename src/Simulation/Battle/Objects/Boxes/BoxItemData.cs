namespace CSCommon.Box.Data;

/// <summary>Something that a kind of box may hold.</summary>
public class BoxItemData(RowCells cells)
{
    public const int Columns = 6;

    public int BoxId { get; } = cells.Int(0);

    /// <summary>A drop.</summary>
    public int ItemId { get; } = cells.Int(1);

    /// <summary>What falls is drawn from the special items instead.</summary>
    public bool IsSpecial { get; } = cells.Bool(2);

    public int Weight { get; } = cells.Int(3);

    /// <summary>Added for each time that the group didn't get the item.</summary>
    public int IncWeight { get; } = cells.Int(4);

    /// <summary>The item comes for certain after so many times; 0 for never.</summary>
    public int CeilTimes { get; } = cells.Int(5);
}

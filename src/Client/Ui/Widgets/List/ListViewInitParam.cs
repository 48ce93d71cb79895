namespace ClientOnly.UI;

/// <summary>How a list moves; scripts may change it before they fill the list.</summary>
public sealed class ListViewInitParam
{
    /// <summary>Items stay for so long beyond the edges.</summary>
    public float RecycleDistance { get; set; } = 300f;

    /// <summary>Seconds in which most of the way to an item is done.</summary>
    public float SmoothDumpRate { get; set; } = 0.3f;

    /// <summary>So near, the list is there.</summary>
    public float SnapFinishThreshold { get; set; } = 0.5f;

    /// <summary>A gliding list that is slower turns to its nearest item.</summary>
    public float SnapVecThreshold { get; set; } = 300f;
}

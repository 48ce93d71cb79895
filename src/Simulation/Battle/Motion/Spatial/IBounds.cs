namespace CSCommon.Utilities;

/// <summary>Something a quadtree can hold.</summary>
public interface IBounds
{
    RectFix Bounds { get; }

    /// <summary>The tree's node that holds the item: owners remove or re-file the item through it.</summary>
    object? Parent { get; set; }
}

namespace Ombrel.Engine;

/// <summary>Counts the changes in the trees of all canvases, so that a still one needs no second look.</summary>
internal static class CanvasTree
{
    public static int Version { get; private set; }

    public static void MarkChanged() => Version++;
}

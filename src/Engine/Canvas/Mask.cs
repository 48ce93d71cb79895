using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Shows what stands below it only where the graphic on its own object is opaque.</summary>
public sealed class Mask : RectComponent, IHitFilter
{
    /// <summary>Off: the graphic only cuts and isn't seen itself.</summary>
    [Stored]
    public bool ShowsGraphic
    {
        get;
        set
        {
            field = value;
            CanvasTree.MarkChanged();
        }
    } = true;

    /// <summary>What is cut away takes no pointers.</summary>
    public bool TakesPointer(Vector2 screenPoint, Camera? camera) => RectTransform.ContainsScreenPoint(screenPoint, camera);

    private protected override void OnRunningChanged(bool running) => CanvasTree.MarkChanged();
}

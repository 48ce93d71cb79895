using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Shows what stands below it only inside its rectangle. Cheaper than a <see cref="Mask"/>, and never turned.</summary>
public sealed class RectMask : RectComponent, IHitFilter
{
    private int _seenVersion = -1;
    private Vector4 _seenPadding;

    /// <summary>Moves the edges inward: left, bottom, right, top.</summary>
    [Stored] public Vector4 Padding { get; set; }

    internal Rect ClipRect
    {
        get
        {
            Rect rect = RectTransform.Rect;
            return new(rect.X + Padding.X, rect.Y + Padding.Y, rect.Width - Padding.X - Padding.Z, rect.Height - Padding.Y - Padding.W);
        }
    }

    internal bool CheckMoved()
    {
        if (_seenVersion == Transform.Version && _seenPadding == Padding)
            return false;
        (_seenVersion, _seenPadding) = (Transform.Version, Padding);
        return true;
    }

    /// <summary>What is cut away takes no pointers.</summary>
    public bool TakesPointer(Vector2 screenPoint, Camera? camera) => RectTransform.ContainsScreenPoint(screenPoint, camera);

    private protected override void OnRunningChanged(bool running) => CanvasTree.MarkChanged();
}

/*
 * Sets its own rectangle, axis by axis, to the minimum or preferred size that CanvasLayout.SizeOf
 * reports; an axis on Free stays as it is.
 */
namespace Ombrel.Engine;

/// <summary>Gives its rectangle the size that the components on it want.</summary>
public sealed class SizeFitter : LayoutController
{
    [Stored] public FitMode Horizontal { get; set => Set(ref field, value); }
    [Stored] public FitMode Vertical { get; set => Set(ref field, value); }

    internal override void Arrange(int axis)
    {
        FitMode mode = axis == 0 ? Horizontal : Vertical;
        if (mode == FitMode.Free)
            return;
        LayoutSize wish = CanvasLayout.SizeOf(RectTransform, axis);
        float size = mode == FitMode.Min ? wish.Min : wish.Preferred;
        // Differences up to 0.001 are left alone, so rounding doesn't set the size again.
        if (MathF.Abs(RectTransform.Rect.Size[axis] - size) > 0.001f)
            RectTransform.SetSize(axis, size);
    }

    internal override int Fingerprint()
    {
        // Read only for its effect: the place is up to date before CheckChanged counts versions
        // again.
        _ = Transform.LocalToWorld;
        return RectTransform.Rect.Size.GetHashCode();
    }
}

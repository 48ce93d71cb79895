namespace Ombrel.Engine;

/// <summary>A component that sizes or places rectangles.</summary>
public abstract class LayoutController : RectComponent
{
    /// <summary>Sets widths and x places (axis 0), or heights and y places (axis 1).</summary>
    internal abstract void Arrange(int axis);

    /// <summary>Changes with everything that its result rests on and nobody reports.</summary>
    internal abstract int Fingerprint();

    internal int SeenFingerprint { get; set; }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (IsRunning) CanvasLayout.MarkDirty(RectTransform);
    }

    private protected override void OnRunningChanged(bool running)
    {
        if (running) CanvasLayout.Add(this);
        else CanvasLayout.Remove(this);
    }
}

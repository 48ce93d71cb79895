/*
 * Size wishes for one rectangle, which a layout reads per axis through SizeOn. Setting a changed
 * value on a running component marks the rectangle dirty in CanvasLayout, and so does starting or
 * stopping, because IgnoresLayout counts only while the component runs.
 */
namespace Ombrel.Engine;

/// <summary>States or corrects the size that its rectangle wants; below 0 it leaves a value to the other components.</summary>
public sealed class LayoutElement : RectComponent, ILayoutElement
{
    [Stored] public bool IgnoresLayout { get; set => Set(ref field, value); }
    [Stored] public float MinWidth { get; set => Set(ref field, value); } = -1f;
    [Stored] public float MinHeight { get; set => Set(ref field, value); } = -1f;
    [Stored] public float PreferredWidth { get; set => Set(ref field, value); } = -1f;
    [Stored] public float PreferredHeight { get; set => Set(ref field, value); } = -1f;
    [Stored] public float FlexibleWidth { get; set => Set(ref field, value); } = -1f;
    [Stored] public float FlexibleHeight { get; set => Set(ref field, value); } = -1f;
    /// <summary>
    /// Starts one above the 0 of a LayoutGroup, so on a shared object a value stated here outranks
    /// the one that the group works out.
    /// </summary>
    [Stored] public int LayoutPriority { get; set => Set(ref field, value); } = 1;

    public LayoutSize SizeOn(int axis) => axis == 0
        ? new(MinWidth, PreferredWidth, FlexibleWidth)
        : new(MinHeight, PreferredHeight, FlexibleHeight);

    private void Set<T>(ref T field, T value)
    {
        // Writing the same value again leaves here and asks for no new layout.
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsRunning)
            CanvasLayout.MarkDirty(RectTransform);
    }

    private protected override void OnRunningChanged(bool running) => CanvasLayout.MarkDirty(RectTransform);
}

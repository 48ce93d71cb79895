using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Places the active children of its rectangle.</summary>
public abstract class LayoutGroup : LayoutController, ILayoutElement
{
    private readonly List<RectTransform> _children = [];

    /// <summary>Room at the edges: left, bottom, right, top.</summary>
    [Stored] public Vector4 Padding { get; set => Set(ref field, value); }

    /// <summary>Where the children stand when there is room left.</summary>
    [Stored] public Alignment ChildAlignment { get; set => Set(ref field, value); }

    public int LayoutPriority => 0;

    public abstract LayoutSize SizeOn(int axis);

    /// <summary>Those that take part, as the tree has them now.</summary>
    protected List<RectTransform> CollectChildren()
    {
        _children.Clear();
        foreach (Transform child in Transform.Children)
        {
            if (child is RectTransform rect && TakesPart(rect))
                _children.Add(rect);
        }
        return _children;
    }

    protected float PaddingOn(int axis) => Padding[axis] + Padding[axis + 2];

    /// <summary>Distance from the left or upper edge to the first child when this much of the size is used.</summary>
    protected float StartOn(int axis, float used)
    {
        int share = axis == 0 ? (int)ChildAlignment % 3 : (int)ChildAlignment / 3;
        float first = axis == 0 ? Padding.X : Padding.W;
        return first + (RectTransform.Rect.Size[axis] - PaddingOn(axis) - used) * share / 2f;
    }

    /// <param name="place">From the left or upper edge.</param>
    protected static void Place(RectTransform child, int axis, float place, float size) =>
        child.SetInsetFromEdge(axis == 0 ? 0 : 2, place, size);

    internal override int Fingerprint()
    {
        _ = Transform.LocalToWorld;
        var hash = new HashCode();
        hash.Add(RectTransform.Rect.Size);
        foreach (Transform child in Transform.Children)
        {
            if (child is not RectTransform rect || !child.SceneObject.ActiveSelf)
                continue;
            _ = child.LocalToWorld;
            hash.Add(child.InstanceId);
            hash.Add(rect.Rect.Size);
        }
        return hash.ToHashCode();
    }

    private static bool TakesPart(RectTransform child) =>
        child.SceneObject.ActiveSelf && child.SceneObject.GetComponent<LayoutElement>() is not { IsRunning: true, IgnoresLayout: true };
}

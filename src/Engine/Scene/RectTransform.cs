using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// A rectangle placed by its parent's rectangle: anchors from 0 to 1 inside the parent, the pivot from 0 to 1 inside
/// the rectangle itself. Without a parent rectangle the size is the size delta.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 _anchorMin = new(0.5f), _anchorMax = new(0.5f), _pivot = new(0.5f);
    private Vector2 _anchoredPosition, _sizeDelta = new(100f);
    private Vector2 _size;
    private float _depth;
    private bool _rectDirty = true;

    [Stored]
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Set(ref _anchorMin, value);
    }

    [Stored]
    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Set(ref _anchorMax, value);
    }

    [Stored]
    public Vector2 Pivot
    {
        get => _pivot;
        set => Set(ref _pivot, value);
    }

    /// <summary>How much larger than the distance of its anchors the rectangle is.</summary>
    [Stored]
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Set(ref _sizeDelta, value);
    }

    /// <summary>The pivot, seen from its place between the anchors.</summary>
    [Stored]
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => Set(ref _anchoredPosition, value);
    }

    public Vector3 AnchoredPosition3D
    {
        get => new(_anchoredPosition, _depth);
        set
        {
            _depth = value.Z;
            _anchoredPosition = new(value.X, value.Y);
            MarkRectChanged();
        }
    }

    /// <summary>The lower left corner, seen from the lower left anchor.</summary>
    [Stored]
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set
        {
            Vector2 change = value - OffsetMin;
            _sizeDelta -= change;
            _anchoredPosition += change * (Vector2.One - _pivot);
            MarkRectChanged();
        }
    }

    /// <summary>The upper right corner, seen from the upper right anchor.</summary>
    [Stored]
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            Vector2 change = value - OffsetMax;
            _sizeDelta += change;
            _anchoredPosition += change * _pivot;
            MarkRectChanged();
        }
    }

    /// <summary>The rectangle around its own pivot.</summary>
    public Rect Rect
    {
        get
        {
            Arrange();
            return new(-_size * _pivot, _size);
        }
    }

    /// <summary>Keeps the anchors and makes the rectangle this wide (axis 0) or high (axis 1).</summary>
    public void SetSize(int axis, float value)
    {
        Vector2 delta = _sizeDelta;
        delta[axis] = value - ParentSize[axis] * (_anchorMax[axis] - _anchorMin[axis]);
        SizeDelta = delta;
    }

    /// <summary>Corners in the world: bottom left, top left, top right, bottom right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        Rect rect = Rect;
        ref readonly Matrix4x4 matrix = ref LocalToWorld;
        corners[0] = Vector3.Transform(new Vector3(rect.XMin, rect.YMin, 0), matrix);
        corners[1] = Vector3.Transform(new Vector3(rect.XMin, rect.YMax, 0), matrix);
        corners[2] = Vector3.Transform(new Vector3(rect.XMax, rect.YMax, 0), matrix);
        corners[3] = Vector3.Transform(new Vector3(rect.XMax, rect.YMin, 0), matrix);
    }

    private protected override void Arrange()
    {
        if (!_rectDirty)
            return;
        Rect outer = (Parent as RectTransform)?.Rect ?? default;
        _size = outer.Size * (_anchorMax - _anchorMin) + _sizeDelta;
        SetArrangedPosition(new(AnchorPoint(outer) + _anchoredPosition, _depth));
        _rectDirty = false;
    }

    private protected override void OnLocalPositionSet(Vector3 position)
    {
        Rect outer = (Parent as RectTransform)?.Rect ?? default;
        _anchoredPosition = new Vector2(position.X, position.Y) - AnchorPoint(outer);
        _depth = position.Z;
    }

    private protected override void OnParentChanged()
    {
        CanvasTree.MarkChanged();
        MarkRectChanged();
    }

    private Vector2 ParentSize => (Parent as RectTransform)?.Rect.Size ?? Vector2.Zero;

    private Vector2 AnchorPoint(Rect outer) =>
        outer.Min + outer.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        MarkRectChanged();
    }

    /// <summary>Below a dirty rectangle every rectangle is dirty, so the walk ends at the first dirty one.</summary>
    private void MarkRectChanged()
    {
        MarkMoved();
        if (_rectDirty)
            return;
        _rectDirty = true;
        foreach (Transform child in Children)
        {
            if (child is RectTransform rect)
                rect.MarkRectChanged();
        }
    }
}

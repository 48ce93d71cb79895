using System.Numerics;

namespace ClientOnly.UI;

/// <summary>On a scroll view inside another one: decides which of them a drag moves, and stops the other meanwhile.</summary>
public sealed class NestedScrollRect : Component, IDragBegin, IDrag, IDragEnd
{
    private ScrollRect? _thisScrollRect;
    private bool _isDragged;

    /// <summary>Where the inner list stands along its own way, from 0 to 1.</summary>
    private float _yValue = 1f;

    /// <summary>The outer one; the nearest above when there is none.</summary>
    [Stored] public ScrollRect? anotherScrollRect { get; set; }

    [Stored] public bool anotherIsHorizontal { get; set; }

    [Stored] public bool IsHorizontal { get; set; }

    public void OnDragBegin(PointerData e) => anotherScrollRect?.OnDragBegin(e);

    public void OnDrag(PointerData e)
    {
        if (_thisScrollRect == null || anotherScrollRect == null)
            return;
        if (TakesDrag(e.Delta))
            Hand(e, _thisScrollRect, anotherScrollRect);
        else
            Hand(e, anotherScrollRect, _thisScrollRect);
    }

    public void OnDragEnd(PointerData e)
    {
        if (_thisScrollRect == null || anotherScrollRect == null)
            return;
        anotherScrollRect.OnDragEnd(e);
        _thisScrollRect.OnDragEnd(e);
        FreeBoth();
    }

    protected override void OnCreated()
    {
        _thisScrollRect = GetComponent<ScrollRect>();
        if (!anotherScrollRect.Alive())
            anotherScrollRect = Transform.Parent?.SceneObject.GetComponentInParent<ScrollRect>();
    }

    protected override void OnStarted()
    {
        if (_thisScrollRect != null)
            _thisScrollRect.Changed += position => _yValue = MathF.Round(IsHorizontal ? position.X : position.Y, 2);
    }

    protected override void OnEnabled() => _yValue = 1f;

    /// <summary>The end of a drag doesn't reach a hidden list.</summary>
    protected override void OnDisabled()
    {
        if (_isDragged)
            FreeBoth();
    }

    private void FreeBoth()
    {
        _isDragged = false;
        if (_thisScrollRect.Alive())
            _thisScrollRect.Enabled = true;
        if (anotherScrollRect.Alive())
            anotherScrollRect.Enabled = true;
    }

    /// <summary>A list of the outer one's direction gives way at the end from which it is pulled.</summary>
    private bool TakesDrag(Vector2 delta)
    {
        float angle = delta == Vector2.Zero ? 0f : float.RadiansToDegrees(MathF.Acos(Math.Clamp(delta.Y / delta.Length(), -1f, 1f)));
        if (anotherIsHorizontal == IsHorizontal)
            return !(angle >= 135f && _yValue >= 1f) && !(angle <= 45f && _yValue <= 0f);
        return angle is > 45f and < 135f == IsHorizontal;
    }

    private void Hand(PointerData e, ScrollRect taking, ScrollRect other)
    {
        _isDragged = true;
        other.Enabled = false;
        if (!taking.Enabled)
        {
            taking.Enabled = true;
            taking.OnDragBegin(e);
        }
        taking.OnDrag(e);
    }
}

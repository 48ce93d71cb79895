/*
 * Turns presses, drags and direction keys into a place from 0 to 1 for controls whose handle
 * slides along one axis. A press notes where the handle was gripped; drags then go through MoveTo,
 * which allows for that grip when it sets Position. Keys go to Step instead. Subclasses supply
 * Position, Step and Show, and Show runs again when handle, direction or running state changes.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Something with a handle that the player moves along one axis.</summary>
public abstract class SlideControl : Selectable, IDragPrepare, IDrag
{
    /// <summary>
    /// Distance from the handle's near end to the pointer, as a share of the way; set by a press
    /// and read by MoveTo.
    /// </summary>
    private float _grip;

    [Stored]
    public RectTransform? HandleRect
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    [Stored]
    public SlideDirection Direction
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    protected int Axis => Direction is SlideDirection.LeftToRight or SlideDirection.RightToLeft ? 0 : 1;

    private protected bool IsReversed => Direction is SlideDirection.RightToLeft or SlideDirection.TopToBottom;

    /// <summary>Share of the way that the handle covers.</summary>
    private protected virtual float HandleShare => 0f;

    public override void OnPointerPress(PointerData e)
    {
        base.OnPointerPress(e);
        if (!Takes(e))
            return;
        // For a press beside the handle: half its length brings its middle under the pointer.
        _grip = HandleShare / 2f;
        // A handle that is gripped anywhere stays there under the pointer.
        if (HandleRect.Alive() && HandleRect.ContainsScreenPoint(e.Position, e.Camera) && FindShare(e) is { } share)
            _grip = share - Position * (1f - HandleShare);
        else
            MoveTo(e);
    }

    public void OnDragPrepare(PointerData e) { }

    public virtual void OnDrag(PointerData e)
    {
        if (Takes(e))
            MoveTo(e);
    }

    public override void OnMove(MoveEvent e)
    {
        if (!IsInteractable)
            return;
        float along = e.Vector[Axis];
        if (along != 0f)
            Step(IsReversed ? -along : along);
    }

    /// <summary>From 0 to 1.</summary>
    private protected abstract float Position { get; set; }

    private protected abstract void Step(float direction);

    /// <summary>Puts handle and fill where the value says.</summary>
    private protected abstract void Show();

    private protected static void Span(RectTransform? rect, int axis, float from, float to, bool reversed)
    {
        if (!rect.Alive())
            return;
        // Mirrored ends also trade places, so that from stays the smaller: 0 to 0.3 becomes 0.7 to
        // 1.
        if (reversed)
            (from, to) = (1f - to, 1f - from);
        Vector2 min = rect.AnchorMin, max = rect.AnchorMax;
        (min[axis], max[axis]) = (from, to);
        (rect.AnchorMin, rect.AnchorMax) = (min, max);
    }

    private bool Takes(PointerData e) => e.Button == PointerButton.Left && IsInteractable;

    /// <summary>
    /// The handle's near end can only travel 1 - HandleShare of the way: with a share of 0.2, a
    /// grip of 0.1 and the pointer at 0.5, Position is 0.4 / 0.8 = 0.5. A handle that covers the
    /// whole way cannot move, and would divide by zero here.
    /// </summary>
    private void MoveTo(PointerData e)
    {
        if (FindShare(e) is { } share && HandleShare < 1f)
            Position = Math.Clamp((share - _grip) / (1f - HandleShare), 0f, 1f);
    }

    /// <summary>Where the pointer is on the way, from 0 to 1.</summary>
    private float? FindShare(PointerData e)
    {
        RectTransform way = HandleRect?.Parent as RectTransform ?? RectTransform;
        if (!way.ScreenToLocal(e.Position, e.Camera, out Vector2 local) || way.Rect.Size[Axis] <= 0f)
            return null;
        float share = (local[Axis] - way.Rect.Min[Axis]) / way.Rect.Size[Axis];
        return IsReversed ? 1f - share : share;
    }

    private protected override void OnRunningChanged(bool running)
    {
        base.OnRunningChanged(running);
        Show();
    }
}

using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Moves a content rectangle behind a smaller view: by dragging, gliding on, the wheel and bars.</summary>
public class ScrollRect : RectComponent, IDragPrepare, IDragBegin, IDrag, IDragEnd, IScroll
{
    private const float Still = 1f;

    private Vector2 _velocity, _dragStart, _contentStart, _last;
    private bool _isDragging;
    private int _finger;
    private int _seenContent = -1, _seenView = -1;

    [Stored] public RectTransform? Content { get; set; }

    /// <summary>The window through which the content is seen; without one, the own rectangle.</summary>
    [Stored] public RectTransform? Viewport { get; set; }

    [Stored] public bool Horizontal { get; set; } = true;
    [Stored] public bool Vertical { get; set; } = true;
    [Stored] public ScrollMovement Movement { get; set; } = ScrollMovement.Elastic;

    /// <summary>Seconds in which the content springs back.</summary>
    [Stored] public float Elasticity { get; set; } = 0.1f;

    /// <summary>Glides on after a drag.</summary>
    [Stored] public bool Inertia { get; set; } = true;

    /// <summary>The share of the speed that is left after a second.</summary>
    [Stored] public float DecelerationRate { get; set; } = 0.135f;

    /// <summary>Design units for one step of the wheel.</summary>
    [Stored] public float ScrollSensitivity { get; set; } = 60f;

    [Stored]
    public Scrollbar? HorizontalBar
    {
        get;
        set => Connect(ref field, value, 0);
    }

    [Stored]
    public Scrollbar? VerticalBar
    {
        get;
        set => Connect(ref field, value, 1);
    }

    /// <summary>Called with the normalised position after each move; setting it replaces all listeners.</summary>
    public Action<Vector2>? Changed { get; set; }

    /// <summary>Design units a second.</summary>
    public Vector2 Velocity
    {
        get => _velocity;
        set => _velocity = value;
    }

    public bool IsDragging => _isDragging;

    public RectTransform View => Viewport.Alive() ? Viewport : RectTransform;

    /// <summary>(0, 0) shows the content's lower left end, (1, 1) its upper right.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(NormalizedOn(0), NormalizedOn(1));
        set
        {
            SetNormalizedPosition(value.X, 0);
            SetNormalizedPosition(value.Y, 1);
        }
    }

    public float HorizontalNormalizedPosition
    {
        get => NormalizedOn(0);
        set => SetNormalizedPosition(value, 0);
    }

    public float VerticalNormalizedPosition
    {
        get => NormalizedOn(1);
        set => SetNormalizedPosition(value, 1);
    }

    public void StopMovement() => _velocity = Vector2.Zero;

    /// <summary>What the content carries has got another place on it. The view stays, and a drag goes on from there.</summary>
    public void Shift(Vector2 by)
    {
        if (Content.Alive())
            Content.AnchoredPosition += by;
        (_contentStart, _last) = (_contentStart + by, _last + by);
    }

    public virtual void SetNormalizedPosition(float value, int axis)
    {
        if (!Content.Alive())
            return;
        (Rect content, Rect view) = FindBounds();
        float hidden = content.Size[axis] - view.Size[axis];
        if (hidden <= 0f)
            return;
        float move = view.Min[axis] - value * hidden - content.Min[axis];
        // Less comes from rounding. Owners that set the place again whenever they hear of a move would never end.
        if (MathF.Abs(move) < 0.01f)
            return;
        Vector2 place = Content.AnchoredPosition;
        place[axis] += move;
        Content.AnchoredPosition = place;
        _velocity[axis] = 0f;
    }

    public virtual void OnDragPrepare(PointerData e)
    {
        if (e.Button == PointerButton.Left)
            _velocity = Vector2.Zero;
    }

    public virtual void OnDragBegin(PointerData e)
    {
        // A second finger doesn't take the content from the first.
        if (e.Button != PointerButton.Left || _isDragging || !IsRunning || !Content.Alive())
            return;
        if (!View.ScreenToLocal(e.Position, e.Camera, out _dragStart))
            return;
        _contentStart = Content.AnchoredPosition;
        (_isDragging, _finger) = (true, e.PointerId);
    }

    public virtual void OnDrag(PointerData e)
    {
        if (!_isDragging || e.PointerId != _finger || !IsRunning || !Content.Alive())
            return;
        if (!View.ScreenToLocal(e.Position, e.Camera, out Vector2 point))
            return;
        Vector2 place = _contentStart + point - _dragStart;
        Vector2 over = Overshoot(place - Content.AnchoredPosition);
        place += over;
        if (Movement == ScrollMovement.Elastic)
        {
            Vector2 size = View.Rect.Size;
            place -= new Vector2(Stretch(over.X, size.X), Stretch(over.Y, size.Y));
        }
        MoveContent(place);
    }

    public virtual void OnDragEnd(PointerData e)
    {
        if (e.Button == PointerButton.Left && e.PointerId == _finger)
            _isDragging = false;
    }

    public virtual void OnScroll(PointerData e)
    {
        if (!IsRunning || !Content.Alive())
            return;
        var steps = new Vector2(e.ScrollDelta.X, -e.ScrollDelta.Y);
        if (Vertical && !Horizontal)
            steps = new(0, steps.Y != 0f ? steps.Y : steps.X);
        else if (Horizontal && !Vertical)
            steps = new(steps.X != 0f ? steps.X : steps.Y, 0);
        Vector2 place = Content.AnchoredPosition + steps * ScrollSensitivity;
        if (Movement != ScrollMovement.Unrestricted)
            place += Overshoot(place - Content.AnchoredPosition);
        MoveContent(place);
    }

    /// <summary>Every move by drag, glide and wheel goes through here.</summary>
    protected virtual void SetContentPosition(Vector2 place) => Content!.AnchoredPosition = place;

    /// <summary>Shows position and share of the content.</summary>
    protected virtual void UpdateBars()
    {
        (Rect content, Rect view) = FindBounds();
        for (int axis = 0; axis < 2; axis++)
        {
            Scrollbar? bar = axis == 0 ? HorizontalBar : VerticalBar;
            if (!bar.Alive())
                continue;
            bar.Size = content.Size[axis] > 0f ? view.Size[axis] / content.Size[axis] : 1f;
            bar.SetWithoutTelling(NormalizedOn(axis));
        }
    }

    protected override void OnLateFrame()
    {
        if (!Content.Alive())
            return;
        bool isStill = !_isDragging && _velocity == Vector2.Zero;
        if (isStill && _seenContent == Content.Version && _seenView == View.Version)
            return;
        float seconds = Clock.UnscaledDeltaTime;
        if (seconds > 0f)
        {
            if (!_isDragging)
                Glide(seconds);
            else if (Inertia)
                _velocity = Vector2.Lerp(_velocity, (Content.AnchoredPosition - _last) / seconds, Math.Min(1f, seconds * 10f));
        }
        bool changed = _last != Content.AnchoredPosition || _seenContent != Content.Version || _seenView != View.Version;
        if (!changed)
            return;
        _last = Content.AnchoredPosition;
        UpdateBars();
        // Reading the places makes them up to date, so that the next change counts.
        _ = (Content.Position, View.Position);
        (_seenContent, _seenView) = (Content.Version, View.Version);
        Changed?.Invoke(NormalizedPosition);
    }

    protected override void OnDisabled()
    {
        _isDragging = false;
        _velocity = Vector2.Zero;
    }

    private void Glide(float seconds)
    {
        Vector2 over = Overshoot(Vector2.Zero);
        Vector2 place = Content!.AnchoredPosition;
        for (int axis = 0; axis < 2; axis++)
        {
            if (Movement == ScrollMovement.Elastic && over[axis] != 0f)
            {
                SpringBack(ref place, over[axis], axis, seconds);
            }
            else if (Inertia && _velocity[axis] != 0f)
            {
                _velocity[axis] *= MathF.Pow(DecelerationRate, seconds);
                if (MathF.Abs(_velocity[axis]) < Still)
                    _velocity[axis] = 0f;
                place[axis] += _velocity[axis] * seconds;
            }
            else
            {
                _velocity[axis] = 0f;
            }
        }
        if (Movement == ScrollMovement.Clamped)
            place += Overshoot(place - Content.AnchoredPosition);
        if (place != Content.AnchoredPosition)
            MoveContent(place);
    }

    /// <summary>A spring without swinging, solved exactly, so that the frame rate doesn't matter.</summary>
    private void SpringBack(ref Vector2 place, float over, int axis, float seconds)
    {
        float pull = 2f / Math.Max(0.0001f, Elasticity), decay = MathF.Exp(-pull * seconds);
        float away = -over, speed = (_velocity[axis] + pull * away) * seconds;
        float left = (away + speed) * decay;
        _velocity[axis] = (_velocity[axis] - pull * speed) * decay;
        if (MathF.Abs(left) < 0.1f && MathF.Abs(_velocity[axis]) < Still)
            (left, _velocity[axis]) = (0f, 0f);
        place[axis] += over + left;
    }

    private void MoveContent(Vector2 place)
    {
        Vector2 now = Content!.AnchoredPosition;
        if (!Horizontal)
            place.X = now.X;
        if (!Vertical)
            place.Y = now.Y;
        if (place != now)
            SetContentPosition(place);
    }

    /// <summary>How far the content, moved by this, would have to go back to fill the view.</summary>
    private Vector2 Overshoot(Vector2 move)
    {
        Vector2 over = Vector2.Zero;
        if (Movement == ScrollMovement.Unrestricted)
            return over;
        (Rect content, Rect view) = FindBounds();
        for (int axis = 0; axis < 2; axis++)
        {
            if (!(axis == 0 ? Horizontal : Vertical))
                continue;
            float atStart = view.Min[axis] - (content.Min[axis] + move[axis]), atEnd = view.Max[axis] - (content.Max[axis] + move[axis]);
            if (atEnd > 0.001f)
                over[axis] = atEnd;
            else if (atStart < -0.001f)
                over[axis] = atStart;
        }
        return over;
    }

    /// <summary>Both in the view's space. A content smaller than the view counts as large as it, towards its own pivot.</summary>
    private (Rect Content, Rect View) FindBounds()
    {
        Rect view = View.Rect;
        if (!Content.Alive())
            return (view, view);
        Rect area = Content.Rect;
        Bounds box = new Bounds(new(area.Min, 0), new(area.Max, 0)).Transformed(Content.LocalToWorld * View.WorldToLocal);
        Vector2 min = new(box.Min.X, box.Min.Y), size = new(box.Size.X, box.Size.Y);
        var missing = Vector2.Max(Vector2.Zero, view.Size - size);
        return (new(min - missing * Content.Pivot, size + missing), view);
    }

    private float NormalizedOn(int axis)
    {
        (Rect content, Rect view) = FindBounds();
        float hidden = content.Size[axis] - view.Size[axis];
        // What fits whole is at its start: the left, the top.
        return hidden <= 0.01f ? axis : (view.Min[axis] - content.Min[axis]) / hidden;
    }

    private void Connect(ref Scrollbar? field, Scrollbar? bar, int axis)
    {
        field = bar;
        if (bar.Alive())
            bar.Changed += value => SetNormalizedPosition(value, axis);
    }

    private static float Stretch(float over, float size) =>
        size <= 0f ? 0f : (1f - 1f / (MathF.Abs(over) * 0.55f / size + 1f)) * size * MathF.Sign(over);
}

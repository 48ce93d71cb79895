using System.Numerics;

namespace ClientOnly.UI;

// Jumps to lines, and coming to rest on one.
public sealed partial class ScrollGrid
{
    private const float JumpSeconds = 0.3f;

    private bool _waitsForRest;

    /// <summary>After a fling it comes to rest on a line.</summary>
    [Stored] private bool _isNeedAutoCenter;

    /// <summary>So many cell widths a second are slow enough for that.</summary>
    [Stored] private float _speedValue = 2f;

    public Action<int>? OnStopCenter { get; set; }

    /// <summary>The line becomes the first in view.</summary>
    public void GotoLine(int line, bool tween, Ease ease) => Jump(GetContentPosByLine(line), tween, ease, () =>
    {
        int current = GetCurLineIndex();
        OnLineChanged?.Invoke(current);
        UpdateRectItem(current);
    });

    /// <summary>The line comes to the middle of the view.</summary>
    public void GotoLineByScrollCenter(int line, bool tween, Ease ease) => Jump(GetContentPosByLineToCenter(line), tween, ease, line);

    /// <summary>The line becomes the first in view, and <see cref="OnStopCenter"/> hears of it.</summary>
    public void GotoLineByAutoCenter(int line, bool tween, Ease ease) => Jump(GetContentPosByLine(line), tween, ease, line);

    /// <summary>The cells behind a number move up by one.</summary>
    public void GoUp(float time, int index)
    {
        foreach (RectTransform cell in _items)
        {
            if (cell.Number() > index)
                Tween.TweenLocalMoveY(cell, cell.AnchoredPosition.Y + _itemSize.Y + columnSpace * 0.5f, time);
        }
    }

    public void OnDragEnd(PointerData e) => _waitsForRest = _isNeedAutoCenter;

    protected override void OnFrame()
    {
        if (!_isAwake || !_waitsForRest)
            return;
        float speed = IsColumn ? _scroll!.Velocity.X : _scroll!.Velocity.Y;
        if (!(Math.Abs(speed) <= _itemSize.X * _speedValue))
            return;
        _waitsForRest = false;
        _scroll.StopMovement();
        GotoLineByAutoCenter((int)MathF.Round(ScrolledLines()), true, Ease.OutBack);
    }

    protected override void OnDestroyed() => Tweens.KillTarget(this);

    private void Jump(Vector2 place, bool tween, Ease ease, int line) => Jump(place, tween, ease, () =>
    {
        if (tween)
            OnStopCenter?.Invoke(line);
        // It may already be there: then no scrolling brings the lines before.
        (int before, int current) = (Math.Max(0, line - 1), GetCurLineIndex());
        UpdateRectItem(Math.Min(before, current));
        // The next scrolling tells the line, whichever it is then.
        if (before != current)
            _scrollLineIndex = -1;
    });

    private void Jump(Vector2 place, bool tween, Ease ease, Action arrived)
    {
        if (!_isAwake)
            return;
        if (tween)
        {
            Tweens.Value(() => _content.AnchoredPosition, value => _content.AnchoredPosition = value, place, JumpSeconds)
                .SetEase(ease).SetTarget(this).OnComplete(arrived);
            return;
        }
        _content.AnchoredPosition = place;
        arrived();
    }

    /// <param name="before">So much of the view lies before the line, unless the list ends there.</param>
    private Vector2 GetContentPosByLine(int line, float before = 0f)
    {
        if (!_isAwake)
            return default;
        float start = Pitch * Math.Clamp(line, 0, _totalRow) - before;
        (Vector2 place, Vector2 hidden) = (_content.AnchoredPosition, _content.SizeDelta - _viewSize);
        return IsColumn
            ? new(MarginAlong - Math.Min(hidden.X, start), place.Y)
            : new(place.X, Math.Min(Math.Max(0f, hidden.Y), start) + MarginAlong);
    }

    private Vector2 GetContentPosByLineToCenter(int line)
    {
        Vector2 half = (_viewSize - _itemSize) * 0.5f;
        return GetContentPosByLine(line, IsColumn ? half.X : half.Y);
    }
}

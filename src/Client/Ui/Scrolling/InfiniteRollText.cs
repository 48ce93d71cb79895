namespace ClientOnly.UI;

/// <summary>Scrolls a text that is longer than its box from end to end, again and again.</summary>
public sealed class InfiniteRollText : Component
{
    private ScrollRect? _scroll;
    private float _startTime, _endTime;
    private bool _playFinish;

    /// <summary>Of the whole way, each second.</summary>
    [Stored] public float RollSpeed { get; set; } = 0.2f;

    [Stored] public float StartIntervalTime { get; set; } = 1f;

    [Stored] public float EndIntervalTime { get; set; } = 1f;

    protected override void OnStarted()
    {
        _scroll = GetComponent<ScrollRect>();
        _startTime = Clock.Time;
    }

    protected override void OnFrame()
    {
        if (_scroll == null)
            return;
        if (_playFinish)
        {
            if (Clock.Time < _endTime + EndIntervalTime)
                return;
            (_startTime, _playFinish) = (Clock.Time, false);
            _scroll.HorizontalNormalizedPosition = 0f;
        }
        else if (Clock.Time >= _startTime + StartIntervalTime)
        {
            float position = _scroll.HorizontalNormalizedPosition;
            if (position > 0.999f)
                (_endTime, _playFinish) = (Clock.Time, true);
            else
                _scroll.HorizontalNormalizedPosition = Math.Min(1f, position + RollSpeed * Clock.DeltaTime);
        }
    }
}

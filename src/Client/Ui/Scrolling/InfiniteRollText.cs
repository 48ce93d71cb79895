namespace ClientOnly.UI;

/// <summary>Scrolls a text that is longer than its box from end to end, again and again.</summary>
public sealed class InfiniteRollText : Component
{
    private ScrollRect? _scroll;
    private float m_StartTime, m_EndTime;
    private bool m_PlayFilish;

    /// <summary>Of the whole way, each second.</summary>
    [Stored] public float RollSpeed { get; set; } = 0.2f;

    [Stored] public float StartIntervalTime { get; set; } = 1f;

    [Stored] public float EndIntervalTime { get; set; } = 1f;

    protected override void OnStarted()
    {
        _scroll = GetComponent<ScrollRect>();
        m_StartTime = Clock.Time;
    }

    protected override void OnFrame()
    {
        if (_scroll == null)
            return;
        if (m_PlayFilish)
        {
            if (Clock.Time < m_EndTime + EndIntervalTime)
                return;
            (m_StartTime, m_PlayFilish) = (Clock.Time, false);
            _scroll.HorizontalNormalizedPosition = 0f;
        }
        else if (Clock.Time >= m_StartTime + StartIntervalTime)
        {
            float position = _scroll.HorizontalNormalizedPosition;
            if (position > 0.999f)
                (m_EndTime, m_PlayFilish) = (Clock.Time, true);
            else
                _scroll.HorizontalNormalizedPosition = Math.Min(1f, position + RollSpeed * Clock.DeltaTime);
        }
    }
}

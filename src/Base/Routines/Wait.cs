namespace Ombrel.Base;

/// <summary>What a routine may yield besides null (next frame), another routine, an enumerator or a task.</summary>
public static class Wait
{
    /// <summary>Goes on after the frame has been drawn.</summary>
    public static IPending EndOfFrame { get; } = new EndOfFrameWait();

    /// <summary>Seconds of game time.</summary>
    public static IPending Seconds(float seconds) => new TimeWait(Clock.Time + seconds, real: false);

    /// <summary>Seconds of real time, whatever the time scale.</summary>
    public static IPending RealSeconds(float seconds) => new TimeWait(Clock.UnscaledTime + seconds, real: true);

    public static IPending Until(Func<bool> condition) => new ConditionWait(condition);

    private sealed class EndOfFrameWait : IPending
    {
        public bool IsDone => true;
    }

    private sealed class TimeWait(float end, bool real) : IPending
    {
        public bool IsDone => (real ? Clock.UnscaledTime : Clock.Time) >= end;
    }

    private sealed class ConditionWait(Func<bool> condition) : IPending
    {
        public bool IsDone => condition();
    }
}

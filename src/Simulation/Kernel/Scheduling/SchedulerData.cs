namespace MVC.Scheduler;

/// <summary>One registered callback with its phase.</summary>
public sealed class SchedulerData
{
    private bool _isUsing;
    private bool _isStart;
    private float _duration;

    public uint Id { get; private set; }
    public float Elapse { get; private set; }
    public float Delay { get; private set; }
    public float Interval { get; private set; }

    /// <summary>Calls still to make.</summary>
    public int Times { get; private set; }

    public SchedulerCallback Callback { get; private set; } = null!;

    public bool IsDone => Times < 1;

    public bool IsUsing
    {
        get => _isUsing;
        set
        {
            _isUsing = value;
            if (value)
                _isStart = false;
        }
    }

    internal void Set(uint id, float delay, float interval, int times, SchedulerCallback callback)
    {
        Id = id;
        Elapse = 0f;
        Delay = delay;
        Interval = interval;
        Times = times;
        Callback = callback;
        _duration = 0f;
    }

    /// <summary>True when the callback is due; an entry fires once an update at most and keeps its phase.</summary>
    internal bool Advance(float dt, out float sinceLastCall)
    {
        sinceLastCall = 0f;
        Elapse += dt;
        _duration += dt;
        if (!_isStart)
        {
            if (Elapse < Delay)
                return false;
            Elapse -= Delay;
            // A repeat measures its first interval from the end of the delay.
            if (Times >= 2)
                _duration = Elapse;
            _isStart = true;
        }
        if (Elapse < Interval)
            return false;

        Times--;
        sinceLastCall = _duration;
        _duration = 0f;
        Elapse = Interval == 0f ? 0f : Elapse - Interval;
        return true;
    }
}

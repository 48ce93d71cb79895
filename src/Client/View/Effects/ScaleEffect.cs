namespace ClientOnly.Effect.View;

/// <summary>Lets a unit grow, and shrink back when it is stopped.</summary>
public sealed class ScaleEffect : SchedulerRegister
{
    private static uint _serialNumber;

    private readonly Role _owner;
    private readonly float _time;
    private readonly float _growth;
    private float _elapse;

    public ScaleEffect(Role owner, float time, float scale)
    {
        Id = ++_serialNumber;
        _owner = owner;
        _time = time;
        _growth = scale - 1f;
        RepeatCall(0f, Grow);
    }

    public uint Id { get; }

    /// <summary>It shrinks from its full size, however far it had grown.</summary>
    public void Stop()
    {
        CancelCallback(Grow);
        _elapse = 0f;
        RepeatCall(0f, Shrink);
    }

    private void Grow(float elapsed)
    {
        if (Step(elapsed, out float share))
            CancelCallback(Grow);
        _owner.Scale = 1f + share * _growth;
    }

    private void Shrink(float elapsed)
    {
        if (!_owner.Transform.Alive())
        {
            CancelCallback(Shrink);
            return;
        }
        if (Step(elapsed, out float share))
            CancelCallback(Shrink);
        _owner.Scale = 1f + (1f - share) * _growth;
    }

    /// <returns>Whether the time is over.</returns>
    private bool Step(float elapsed, out float share)
    {
        _elapse += elapsed;
        share = _elapse < _time ? _elapse / _time : 1f;
        return share >= 1f;
    }
}

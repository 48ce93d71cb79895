namespace Ombrel.Engine;

/// <summary>Moves a value, read and written by two calls, to its end.</summary>
public sealed class ValueTween<T> : TweenHandle
{
    private readonly ValueKind<T> _kind;
    private readonly Func<T> _get;
    private readonly Action<T> _set;
    private T _start = default!, _end;
    private bool _hasStart, _relative, _speedBased, _reversed;

    internal ValueTween(ValueKind<T> kind, Func<T> get, Action<T> set, T end, float duration)
    {
        (_kind, _get, _set, _end) = (kind, get, set, end);
        Duration = Math.Max(0f, duration);
    }

    public override TweenHandle SetRelative(bool relative = true)
    {
        _relative = relative;
        return this;
    }

    public override TweenHandle SetSpeedBased(bool speedBased = true)
    {
        _speedBased = speedBased;
        return this;
    }

    /// <summary>The value jumps to the given one at once.</summary>
    public override TweenHandle From()
    {
        if (_reversed)
            return this;
        _reversed = true;
        T present = _get();
        (_start, _end) = (_relative ? _kind.Add(present, _end) : _end, present);
        (_hasStart, _relative) = (true, false);
        _set(_start);
        return this;
    }

    public ValueTween<T> ChangeStart(T value)
    {
        (_start, _hasStart) = (value, true);
        return this;
    }

    /// <summary>Also while it runs; a duration below 0 keeps the one it has.</summary>
    public ValueTween<T> ChangeEnd(T value, float duration = -1f)
    {
        _end = value;
        if (duration >= 0f)
            Duration = duration;
        return this;
    }

    private protected override void Begin()
    {
        if (!_hasStart)
            _start = _get();
        if (_relative)
            _end = _kind.Add(_start, _end);
        if (_speedBased && Duration > 0f)
            Duration = _kind.Distance(_start, _end) / Duration;
    }

    private protected override void Show(float time, int loop)
    {
        float share = Eased(time);
        if (LoopKind == LoopKind.Incremental)
            share += loop;
        _set(_kind.Mix(_start, _end, share));
    }
}

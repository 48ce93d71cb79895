namespace Ombrel.Engine;

/// <summary>Moves a value, read and written by two calls, to its end.</summary>
public sealed class ValueTween<T> : TweenHandle
{
    private readonly ValueKind<T> kind;
    private readonly Func<T> get;
    private readonly Action<T> set;
    private T start = default!, end;
    private bool hasStart, relative, speedBased, reversed;

    internal ValueTween(ValueKind<T> kind, Func<T> get, Action<T> set, T end, float duration)
    {
        (this.kind, this.get, this.set, this.end) = (kind, get, set, end);
        Duration = Math.Max(0f, duration);
    }

    public override TweenHandle SetRelative(bool relative = true)
    {
        this.relative = relative;
        return this;
    }

    public override TweenHandle SetSpeedBased(bool speedBased = true)
    {
        this.speedBased = speedBased;
        return this;
    }

    /// <summary>The value jumps to the given one at once.</summary>
    public override TweenHandle From()
    {
        if (reversed) return this;
        reversed = true;
        T present = get();
        (start, end) = (relative ? kind.Add(present, end) : end, present);
        (hasStart, relative) = (true, false);
        set(start);
        return this;
    }

    public ValueTween<T> ChangeStart(T value)
    {
        (start, hasStart) = (value, true);
        return this;
    }

    /// <summary>Also while it runs; a duration below 0 keeps the one it has.</summary>
    public ValueTween<T> ChangeEnd(T value, float duration = -1f)
    {
        end = value;
        if (duration >= 0f) Duration = duration;
        return this;
    }

    private protected override void Begin()
    {
        if (!hasStart) start = get();
        if (relative) end = kind.Add(start, end);
        if (speedBased && Duration > 0f) Duration = kind.Distance(start, end) / Duration;
    }

    private protected override void Show(float time, int loop)
    {
        float share = Eased(time);
        if (LoopKind == LoopKind.Incremental) share += loop;
        set(kind.Mix(start, end, share));
    }
}

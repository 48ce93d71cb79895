namespace Ombrel.Engine;

/// <summary>
/// Something that changes over time. It plays by itself from the next frame on, and is killed when it completes unless
/// <see cref="SetAutoKill"/> says otherwise. Each callback replaces the one before; killing alone completes nothing.
/// </summary>
public abstract class TweenHandle : IPending
{
    private const int Endless = int.MaxValue;

    private int _loops = 1;
    private LoopKind _loopKind;
    private Ease _ease;
    private Curve? _easeCurve;
    private float _delay, _position, _time;
    private int _loopsDone;
    private bool _begun, _hasPlayed;
    private Action? _started, _played, _updated, _stepCompleted, _completed, _paused, _killed;

    private protected TweenHandle() => BornInFrame = Clock.FrameCount;

    /// <summary>Seconds of one loop.</summary>
    public float Duration { get; private protected set; }

    public bool IsAlive { get; private set; } = true;

    public bool IsPlaying { get; private set; } = true;

    public bool IsComplete { get; private set; }

    public bool IsDone => !IsAlive || IsComplete;

    /// <summary>Seconds played, without the delay.</summary>
    public float Elapsed => _time;

    public int CompletedLoops => _loopsDone;

    /// <summary>What it changes; when that is destroyed, the tween ends.</summary>
    public object? Target { get; private set; }

    internal int BornInFrame { get; }

    internal bool IsUnscaled { get; private set; }

    internal bool IsNested { get; set; }

    /// <summary>Delay and all loops; infinite for an endless tween.</summary>
    internal float FullLength => _delay + (_loops == Endless ? float.PositiveInfinity : Duration * _loops);

    private protected LoopKind LoopKind => _loopKind;

    public bool AutoKill { get; private set; } = true;

    public TweenHandle SetEase(Ease ease)
    {
        (_ease, _easeCurve) = (ease, null);
        return this;
    }

    public TweenHandle SetEase(Curve curve)
    {
        _easeCurve = curve;
        return this;
    }

    /// <summary>-1 is endless.</summary>
    public TweenHandle SetLoops(int count, LoopKind kind = LoopKind.Restart)
    {
        (_loops, _loopKind) = (count < 0 ? Endless : Math.Max(1, count), kind);
        return this;
    }

    public TweenHandle SetDelay(float seconds)
    {
        _delay = Math.Max(0f, seconds);
        return this;
    }

    public TweenHandle SetTarget(object target)
    {
        if (target == null)
        {
            Kill(); // it would fail later, far from whoever wanted it
            throw new ArgumentNullException(nameof(target));
        }
        Target = target;
        return this;
    }

    /// <summary>Follows real time instead of game time.</summary>
    public TweenHandle SetUnscaled(bool unscaled = true)
    {
        IsUnscaled = unscaled;
        return this;
    }

    /// <summary>Without it a completed tween waits to be played again.</summary>
    public TweenHandle SetAutoKill(bool autoKill)
    {
        AutoKill = autoKill;
        return this;
    }

    /// <summary>The end value counts from the value at the start.</summary>
    public virtual TweenHandle SetRelative(bool relative = true) => this;

    /// <summary>The duration is a speed: units a second.</summary>
    public virtual TweenHandle SetSpeedBased(bool speedBased = true) => this;

    /// <summary>Runs from the end value to the present one.</summary>
    public virtual TweenHandle From() => this;

    public TweenHandle OnStart(Action? callback) => Set(ref _started, callback);

    /// <summary>When it begins to play, and each time it goes on after a pause.</summary>
    public TweenHandle OnPlay(Action? callback) => Set(ref _played, callback);

    /// <summary>After each change.</summary>
    public TweenHandle OnUpdate(Action? callback) => Set(ref _updated, callback);

    /// <summary>At the end of each loop.</summary>
    public TweenHandle OnStepComplete(Action? callback) => Set(ref _stepCompleted, callback);

    public TweenHandle OnComplete(Action? callback) => Set(ref _completed, callback);

    public TweenHandle OnPause(Action? callback) => Set(ref _paused, callback);

    public TweenHandle OnKill(Action? callback) => Set(ref _killed, callback);

    public void Play()
    {
        if (!IsAlive || IsPlaying || IsComplete)
            return;
        IsPlaying = true;
        if (_hasPlayed)
            Call(_played);
    }

    public void Pause()
    {
        if (!IsAlive || !IsPlaying)
            return;
        IsPlaying = false;
        Call(_paused);
    }

    public void Restart()
    {
        if (!IsAlive)
            return;
        OnRestart();
        GoTo(0f);
        IsPlaying = true;
    }

    /// <summary>Jumps to the end of all loops; an endless tween has none.</summary>
    public void Complete()
    {
        if (!IsAlive || IsComplete || _loops == Endless)
            return;
        GoTo(FullLength);
        EndIfComplete();
    }

    /// <summary>Leaves everything as it is, or completes first.</summary>
    public void Kill(bool complete = false)
    {
        if (complete)
            Complete();
        if (!IsAlive)
            return;
        IsAlive = IsPlaying = false;
        Call(_killed);
        Existence.End(this);
    }

    internal void Advance(float seconds)
    {
        if (!IsPlaying)
            return;
        if (Target is EngineObject target && !target.Alive())
        {
            Kill();
            return;
        }
        if (!_hasPlayed)
        {
            _hasPlayed = true;
            Call(_played);
        }
        GoTo(_position + seconds);
        EndIfComplete();
    }

    /// <summary>Shows the moment so many seconds after the start, delay included.</summary>
    internal void GoTo(float moment)
    {
        _position = moment;
        if (!IsAlive || (moment < _delay && !_begun))
            return;
        if (!_begun)
        {
            _begun = true;
            if (!TryBegin())
                return;
            Call(_started);
        }
        bool atEnd = _position >= FullLength;
        _time = atEnd ? Duration * _loops : Math.Max(0f, _position - _delay);
        int done = atEnd ? _loops : Duration <= 0f ? 0 : (int)(_time / Duration), loop = atEnd ? _loops - 1 : done;
        float inLoop = atEnd ? Duration : _time - done * Duration;
        if (!TryShow(_loopKind == LoopKind.Yoyo && loop % 2 == 1 ? Duration - inLoop : inLoop, loop))
            return;

        Call(_updated);
        bool finishedLoop = done > _loopsDone;
        _loopsDone = done;
        if (finishedLoop)
            Call(_stepCompleted);
        bool wasComplete = IsComplete;
        IsComplete = atEnd;
        if (atEnd && !wasComplete)
            Call(_completed);
    }

    private protected virtual void OnRestart() { }

    /// <summary>Takes down where it starts from.</summary>
    private protected abstract void Begin();

    /// <param name="time">Seconds within the loop; runs backwards on the way back.</param>
    private protected abstract void Show(float time, int loop);

    private protected float Eased(float time)
    {
        float share = Duration <= 0f ? 1f : time / Duration;
        return _easeCurve?.Evaluate(share) ?? Easing.Apply(_ease, share);
    }

    private void EndIfComplete()
    {
        if (!IsComplete || !IsAlive || IsNested)
            return;
        IsPlaying = false;
        if (AutoKill)
            Kill();
    }

    private TweenHandle Set(ref Action? callback, Action? value)
    {
        callback = value;
        return this;
    }

    private protected static void Call(Action? callback)
    {
        try
        {
            callback?.Invoke();
        }
        catch (Exception error)
        {
            Log.Error($"A tween's callback failed: {error}");
        }
    }

    private bool TryBegin()
    {
        try
        {
            Begin();
            return true;
        }
        catch (Exception error)
        {
            return Fail(error);
        }
    }

    private bool TryShow(float time, int loop)
    {
        try
        {
            Show(time, loop);
            return true;
        }
        catch (Exception error)
        {
            return Fail(error);
        }
    }

    private bool Fail(Exception error)
    {
        Log.Error($"A tween failed and ends: {error}");
        IsAlive = IsPlaying = false;
        return false;
    }
}

namespace Ombrel.Engine;

/// <summary>Plays tweens after and beside one another. Those in it no longer play by themselves.</summary>
public sealed class TweenSequence : TweenHandle
{
    private readonly record struct Step(float Start, TweenHandle? Tween, Action? Callback)
    {
        public float End => Start + (Tween?.FullLength ?? 0f);
    }

    /// <summary>By their start; those of one moment in the order in which they were added.</summary>
    private readonly List<Step> _steps = [];
    private float _shown = -1f, _lastStart;
    private int _shownLoop;

    internal TweenSequence() { }

    /// <summary>After everything that is in the sequence.</summary>
    public TweenSequence Append(TweenHandle tween) => Insert(Duration, tween);

    /// <summary>Beside the tween that was added last.</summary>
    public TweenSequence Join(TweenHandle tween) => Insert(_lastStart, tween);

    public TweenSequence AppendCallback(Action callback)
    {
        _steps.Add(new(Duration, null, callback));
        return this;
    }

    public TweenSequence AppendInterval(float seconds)
    {
        _lastStart = Duration;
        Duration += Math.Max(0f, seconds);
        return this;
    }

    public TweenSequence Insert(float start, TweenHandle tween)
    {
        if (tween == this || tween.IsNested || float.IsInfinity(tween.FullLength))
        {
            Log.Error("A sequence takes no endless tween, no tween of another sequence and not itself");
            return this;
        }
        tween.IsNested = true;
        _lastStart = start;
        int next = _steps.FindIndex(step => step.Start > start);
        _steps.Insert(next < 0 ? _steps.Count : next, new(start, tween, null));
        Duration = Math.Max(Duration, start + tween.FullLength);
        return this;
    }

    private protected override void Begin() { }

    private protected override void Show(float time, int loop)
    {
        for (; _shownLoop < loop; _shownLoop++)
        {
            if (LoopKind == LoopKind.Yoyo)
            {
                MoveTo(_shownLoop % 2 == 0 ? Duration : 0f);
                continue;
            }
            MoveTo(Duration);
            Rewind();
        }
        MoveTo(time);
    }

    private void MoveTo(float time)
    {
        float from = _shown;
        _shown = time;
        if (time < from)
        {
            for (int i = _steps.Count - 1; i >= 0; i--)
            {
                if (_steps[i].Tween is { } tween && _steps[i].End > time && _steps[i].Start <= from)
                    tween.GoTo(Math.Max(0f, time - _steps[i].Start));
            }
            return;
        }
        for (int i = 0; i < _steps.Count; i++)
        {
            Step step = _steps[i];
            if (step.Start > time)
                break;
            if (step.Tween == null)
            {
                if (step.Start > from)
                    Call(step.Callback);
            }
            else if (step.End > from || step.Start > from)
            {
                step.Tween.GoTo(time >= step.End ? step.Tween.FullLength : time - step.Start);
            }
        }
    }

    private protected override void OnRestart()
    {
        if (_shown >= 0f)
            Rewind();
        _shownLoop = 0;
    }

    /// <summary>Back to the start for the next loop, the last tween first.</summary>
    private void Rewind()
    {
        MoveTo(0f);
        _shown = -1f;
    }
}

namespace Ombrel.Engine;

/// <summary>Plays clips by name on the object and what stands below it.</summary>
public sealed class Animator : Component
{
    private readonly Dictionary<AnimationClip, TrackPlayer[]> _players = [];
    private TrackPlayer[] _current = [];
    private bool _startsAnew = true, _loops;
    private float _time;
    private int _plays;

    /// <summary>Each is a state; the first one plays when the object becomes active.</summary>
    [Stored] public AnimationClip[] Clips { get; set; } = [];

    /// <summary>Factor on the clip's time; 0 freezes, and the state can be scrubbed with <see cref="Play"/>.</summary>
    [Stored] public float Speed { get; set; } = 1f;

    /// <summary>Follows real time instead of game time.</summary>
    [Stored] public bool Unscaled { get; set; }

    /// <summary>Goes on with its state when the object comes back, instead of beginning anew.</summary>
    [Stored] public bool KeepsState { get; set; }

    public event Action<AnimationEvent>? Happened;

    /// <summary>The clip came to its end; for one that loops, each time.</summary>
    public event Action<AnimationClip>? Ended;

    public AnimationClip? Clip { get; private set; }

    /// <summary>The name of the playing state, "" without one.</summary>
    public string State => Clip?.Name ?? "";

    /// <summary>1 is the end of the clip; loops go on counting.</summary>
    public float NormalizedTime => Clip is { Length: > 0f } ? _time / Clip.Length : 1f;

    public bool HasState(string name) => FindClip(name) != null;

    public AnimationClip? FindClip(string name)
    {
        foreach (AnimationClip clip in Clips)
        {
            if (clip.Name == name)
                return clip;
        }
        return null;
    }

    /// <summary>Shows the state at this moment at once and goes on from there; false when there is no such state.</summary>
    /// <param name="loop">Overrules the clip.</param>
    public bool Play(string name, float normalizedTime = 0f, bool? loop = null)
    {
        if (FindClip(name) is not { } clip)
            return false;
        Play(clip, normalizedTime, loop);
        return true;
    }

    public void Play(AnimationClip clip, float normalizedTime = 0f, bool? loop = null)
    {
        (Clip, _loops) = (clip, loop ?? clip.Loop);
        _time = normalizedTime * clip.Length;
        _startsAnew = false;
        _plays++;
        if (!_players.TryGetValue(clip, out _current!))
            _players[clip] = _current = Bind(clip);
        Show();
        if (_time == 0f)
            Report(-1f, 0f);
    }

    /// <summary>Moves the state on by so many seconds, whatever <see cref="Speed"/> says.</summary>
    public void Step(float seconds)
    {
        if (Clip == null || seconds == 0f)
            return;
        float before = _time;
        int play = _plays;
        _time = Math.Max(0f, _time + seconds);
        Show();
        Report(before, _time);
        if (play == _plays && EndsPassed(_time) > EndsPassed(before))
            Ended?.Invoke(Clip);
    }

    /// <summary>Looks for the animated objects again, after some were added or replaced.</summary>
    public void Rebind()
    {
        _players.Clear();
        if (Clip != null)
            _players[Clip] = _current = Bind(Clip);
    }

    protected override void OnEnabled()
    {
        if (_startsAnew && Clips.Length > 0 && GetComponent<IAnimationListener>() is not { HoldsAnimatorBack: true })
            Play(Clips[0]);
    }

    /// <summary>An object that was away begins anew; an animator that was only switched off goes on.</summary>
    protected override void OnDisabled() => _startsAnew |= !KeepsState && !SceneObject.ActiveInHierarchy;

    private protected override void OnAnimate() => Step((Unscaled ? Clock.UnscaledDeltaTime : Clock.DeltaTime) * Speed);

    private TrackPlayer[] Bind(AnimationClip clip)
    {
        var bound = new List<TrackPlayer>();
        foreach (AnimationTrack track in clip.Tracks)
        {
            if (track.Bind(Transform) is { } player)
                bound.Add(player);
        }
        return bound.ToArray();
    }

    private int EndsPassed(float moment) =>
        Clip!.Length <= 0f ? 1 : _loops ? (int)(moment / Clip.Length) : moment >= Clip.Length ? 1 : 0;

    private void Show()
    {
        float length = Clip!.Length;
        float shown = _time < length || length <= 0f ? _time : _loops ? _time % length : length;
        foreach (TrackPlayer player in _current)
            player.Apply(shown);
    }

    /// <summary>Events after one moment up to another one, in each loop that was passed.</summary>
    private void Report(float after, float until)
    {
        AnimationClip clip = Clip!;
        if (clip.Events.Count == 0)
            return;
        int play = _plays, loop = _loops && clip.Length > 0f ? (int)(Math.Max(after, 0f) / clip.Length) : 0;
        for (float start = loop * clip.Length; start <= until; start += clip.Length)
        {
            for (int i = 0; i < clip.Events.Count; i++)
            {
                float moment = start + clip.Events[i].Time;
                if (moment <= after || moment > until)
                    continue;
                Report(clip.Events[i]);
                if (play != _plays || !this.Alive())
                    return;
            }
            if (!_loops || clip.Length <= 0f)
                return;
        }
    }

    private void Report(AnimationEvent happened)
    {
        Happened?.Invoke(happened);
        IReadOnlyList<Component> components = SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is IAnimationListener listener)
                listener.OnAnimationEvent(happened);
        }
    }
}

namespace Ombrel.Engine;

/// <summary>Plays clips by name on the object and what stands below it.</summary>
public sealed class Animator : Component
{
    private readonly Dictionary<AnimationClip, TrackPlayer[]> players = [];
    private TrackPlayer[] current = [];
    private bool startsAnew = true;
    private float time;
    private int plays;

    /// <summary>Each is a state; the first one plays when the object becomes active.</summary>
    [Stored] public AnimationClip[] Clips { get; set; } = [];

    /// <summary>Factor on the clip's time; 0 freezes, and the state can be scrubbed with <see cref="Play"/>.</summary>
    [Stored] public float Speed { get; set; } = 1f;

    /// <summary>Follows real time instead of game time.</summary>
    [Stored] public bool Unscaled { get; set; }

    public event Action<AnimationEvent>? Happened;

    public AnimationClip? Clip { get; private set; }

    /// <summary>The name of the playing state, "" without one.</summary>
    public string State => Clip?.Name ?? "";

    /// <summary>1 is the end of the clip; loops go on counting.</summary>
    public float NormalizedTime => Clip is { Length: > 0f } ? time / Clip.Length : 1f;

    public bool HasState(string name) => FindClip(name) != null;

    public AnimationClip? FindClip(string name)
    {
        foreach (var clip in Clips)
            if (clip.Name == name) return clip;
        return null;
    }

    /// <summary>Shows the state at this moment at once and goes on from there; false when there is no such state.</summary>
    public bool Play(string name, float normalizedTime = 0f)
    {
        if (FindClip(name) is not { } clip) return false;
        Play(clip, normalizedTime);
        return true;
    }

    public void Play(AnimationClip clip, float normalizedTime = 0f)
    {
        Clip = clip;
        time = normalizedTime * clip.Length;
        startsAnew = false;
        plays++;
        if (!players.TryGetValue(clip, out current!)) players[clip] = current = Bind(clip);
        Show();
        if (time == 0f) Report(-1f, 0f);
    }

    /// <summary>Moves the state on by so many seconds, whatever <see cref="Speed"/> says.</summary>
    public void Step(float seconds)
    {
        if (Clip == null || seconds == 0f) return;
        float before = time;
        time = Math.Max(0f, time + seconds);
        Show();
        Report(before, time);
    }

    /// <summary>Looks for the animated objects again, after some were added or replaced.</summary>
    public void Rebind()
    {
        players.Clear();
        if (Clip != null) players[Clip] = current = Bind(Clip);
    }

    protected override void OnEnabled()
    {
        if (startsAnew && Clips.Length > 0) Play(Clips[0]);
    }

    /// <summary>An object that was away begins anew; an animator that was only switched off goes on.</summary>
    protected override void OnDisabled() => startsAnew |= !SceneObject.ActiveInHierarchy;

    private protected override void OnAnimate() => Step((Unscaled ? Clock.UnscaledDeltaTime : Clock.DeltaTime) * Speed);

    private TrackPlayer[] Bind(AnimationClip clip)
    {
        var bound = new List<TrackPlayer>();
        foreach (var track in clip.Tracks)
            if (track.Bind(Transform) is { } player) bound.Add(player);
        return bound.ToArray();
    }

    private void Show()
    {
        float length = Clip!.Length;
        float shown = time < length || length <= 0f ? time : Clip.Loop ? time % length : length;
        foreach (var player in current) player.Apply(shown);
    }

    /// <summary>Events after one moment up to another one, in each loop that was passed.</summary>
    private void Report(float after, float until)
    {
        var clip = Clip!;
        if (clip.Events.Count == 0) return;
        int play = plays, loop = clip.Loop && clip.Length > 0f ? (int)(Math.Max(after, 0f) / clip.Length) : 0;
        for (float start = loop * clip.Length; start <= until; start += clip.Length)
        {
            for (int i = 0; i < clip.Events.Count; i++)
            {
                float moment = start + clip.Events[i].Time;
                if (moment <= after || moment > until) continue;
                Report(clip.Events[i]);
                if (play != plays || !this.Alive()) return;
            }
            if (!clip.Loop || clip.Length <= 0f) return;
        }
    }

    private void Report(AnimationEvent happened)
    {
        Happened?.Invoke(happened);
        var components = SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is IAnimationListener listener) listener.OnAnimationEvent(happened);
    }
}

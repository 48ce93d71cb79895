namespace Ombrel.Engine;

/// <summary>Plays one sound at a time. Where it stands and whether its object is active make no difference.</summary>
public sealed class AudioSource : Component
{
    private Voice? _voice;

    [Stored]
    public AudioClip? Clip
    {
        get;
        set
        {
            if (field == value)
                return;
            Stop();
            field = value;
        }
    }

    [Stored]
    public float Volume
    {
        get;
        set
        {
            field = value;
            if (_voice != null)
                _voice.Volume = value;
        }
    } = 1f;

    [Stored]
    public float Pitch
    {
        get;
        set
        {
            field = value;
            if (_voice != null)
                _voice.Pitch = value;
        }
    } = 1f;

    /// <summary>Holds from the next <see cref="Play"/> on.</summary>
    [Stored] public bool Loop { get; set; }

    public bool IsPlaying => _voice is { Playing: true };

    /// <summary>From the beginning of the clip.</summary>
    public void Play()
    {
        Stop();
        if (Clip != null && !IsDestroyed)
            _voice = Platform.Audio.Play(Clip, Volume, Pitch, Loop);
    }

    public void Stop()
    {
        _voice?.Stop();
        _voice = null;
    }

    protected override void OnDestroyed() => Stop();
}

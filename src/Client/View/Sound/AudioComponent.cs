namespace ClientOnly.Sound;

/// <summary>
/// Base of every display object that makes sounds. The sources all stand on one object and pass from one owner to the next.
/// </summary>
public class AudioComponent
{
    /// <summary>A silent source may change hands after so many seconds.</summary>
    private const double KeepTime = 1.0;

    /// <summary>In the order in which they were made.</summary>
    private static readonly List<Lent> AudioSources = [];

    private static SceneObject? _gameObject;
    private static uint _lastNumber;

    private bool _noLimit;
    private List<AudioSource>? _audioList;

    /// <summary>Its sounds don't count among the copies that may play at once.</summary>
    public bool NoLimit => _noLimit;

    public virtual AudioComponent Audio => this;

    /// <summary>A free source, from now on this object's own; none while no scene plays sounds.</summary>
    public AudioSource? CreateAudio
    {
        get
        {
            if (!_gameObject.Alive())
                return null;
            double now = Clock.RealTime;
            _audioList ??= [];
            AudioSource source = TakeSilent(now) ?? Add(now);
            _audioList.Add(source);
            return source;
        }
    }

    public void InitAudio(bool noCountLimit)
    {
        _noLimit = noCountLimit;
        if (_gameObject.Alive())
            return;
        AudioSources.Clear();
        _gameObject = new SceneObject("AudioLib");
    }

    public void StopAudio()
    {
        if (_audioList == null)
            return;
        foreach (AudioSource source in _audioList)
        {
            if (!source.Alive())
                continue;
            source.Stop();
            source.Clip = null;
            Find(source)!.Number = ++_lastNumber;
        }
        _audioList.Clear();
    }

    public void DestroyAudio() => StopAudio();

    /// <summary>Ends all sounds of display objects.</summary>
    public static void Clear()
    {
        if (_gameObject.Alive())
            _gameObject.DestroyNow();
        _gameObject = null;
        AudioSources.Clear();
    }

    /// <summary>Changes when the source gets a new owner and when its owner stops it; 0 for a source of somebody else.</summary>
    internal static uint NumberOf(AudioSource source) => Find(source)?.Number ?? 0;

    /// <summary>Silent as it is, the source has yet to play for its owner: nobody else gets it for now.</summary>
    internal static void Keep(AudioSource source)
    {
        if (Find(source) is { } lent)
            lent.Time = Clock.RealTime;
    }

    private static Lent? Find(AudioSource source)
    {
        foreach (Lent lent in AudioSources)
        {
            if (lent.Source == source)
                return lent;
        }
        return null;
    }

    private AudioSource? TakeSilent(double now)
    {
        foreach (Lent lent in AudioSources)
        {
            if (!lent.Source.Alive() || lent.Source.IsPlaying || now - lent.Time <= KeepTime)
                continue;
            lent.Owner._audioList?.Remove(lent.Source);
            lent.Owner = this;
            lent.Time = now;
            lent.Number = ++_lastNumber;
            return lent.Source;
        }
        return null;
    }

    private AudioSource Add(double now)
    {
        AudioSource source = _gameObject!.AddComponent<AudioSource>();
        AudioSources.Add(new Lent(source) { Owner = this, Time = now, Number = ++_lastNumber });
        return source;
    }

    private sealed class Lent(AudioSource source)
    {
        public readonly AudioSource Source = source;
        public required AudioComponent Owner;
        public double Time;
        public uint Number;
    }
}

namespace Ombrel.Engine;

/// <summary>
/// Fetches a video from the web and plays it into a texture. It reads AVI files with JPEG pictures and plain sound, which
/// need no library of their own.
/// </summary>
public sealed class VideoPlayer : Component
{
    private WebRequest? _request;
    private AviFile? _video;
    private AudioClip? _sound;
    private Voice? _voice;
    private float _time;
    private int _shown = -1;

    public bool Loop { get; set; }

    public bool Muted { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>None before the first picture.</summary>
    public Texture? Texture { get; private set; }

    /// <summary>The video is there and can be played.</summary>
    public Action? Prepared { get; set; }

    /// <summary>Called at the end of each loop too.</summary>
    public Action? EndReached { get; set; }

    public void Prepare(string url)
    {
        Stop();
        _request = new(url) { MostBytes = SafeFile.MostBytes };
        _request.Completed += Open;
        _request.Send();
    }

    /// <summary>From the beginning.</summary>
    public void Play()
    {
        if (_video == null)
            return;
        IsPlaying = true;
        _time = 0f;
        _voice?.Stop();
        _voice = _sound == null || Muted ? null : Platform.Audio.Play(_sound);
        Show(0);
    }

    /// <summary>The last picture stays.</summary>
    public void Stop()
    {
        IsPlaying = false;
        _request?.Dispose();
        _voice?.Stop();
        _sound?.Dispose();
        (_request, _voice, _sound, _video, _shown) = (null, null, null, null, -1);
    }

    protected override void OnFrame()
    {
        if (!IsPlaying)
            return;
        _time += Clock.UnscaledDeltaTime;
        int number = (int)(_time / _video!.SecondsPerPicture);
        if (number < _video.PictureCount)
        {
            Show(number);
            return;
        }
        if (Loop)
            Play();
        else
            IsPlaying = false;
        EndReached?.Invoke();
    }

    protected override void OnDisabled() => Stop();

    protected override void OnDestroyed() => Texture?.Dispose();

    private void Open(WebRequest answer)
    {
        if (!answer.Succeeded)
        {
            Log.Error($"video {answer.Url}: {answer.Error}");
            return;
        }
        _video = AviFile.Read(answer.Url, answer.Data);
        if (_video == null)
            return;
        if (_video.GetSound() is { } sound)
            _sound = Platform.Audio.Load(answer.Url, sound);
        Show(0);
        if (_video != null)
            Prepared?.Invoke();
    }

    private void Show(int number)
    {
        if (number == _shown)
            return;
        _shown = number;
        if (_video!.ReadPicture("of a video", number) is not { } picture)
        {
            Stop();
            return;
        }
        Texture = picture.PutInto(Texture, "video");
    }
}

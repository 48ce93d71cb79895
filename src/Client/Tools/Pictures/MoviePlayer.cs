namespace ClientOnly.Tools;

/// <summary>Plays a video from the web on the picture of its own object.</summary>
public sealed class MoviePlayer : Component
{
    private VideoPlayer _videoPlayer = null!;

    /// <summary>Tells the scripts that there are videos.</summary>
    public static bool Support => true;

    [Stored] public string Url { get; set; } = "";

    [Stored] public bool Loop { get; set; } = true;

    /// <summary>Holds from the next start on.</summary>
    [Stored] public bool Muted { get; set; }

    /// <summary>Called just before the video starts.</summary>
    public Action? ReadyToPlayCall { get; set; }

    /// <summary>Called at the end, and at the end of each loop.</summary>
    public Action? OnPlayCompleted { get; set; }

    public void OnPlay() => Play(Url, Loop);

    public void Play(string url, bool loop)
    {
        if (!url.StartsWith("http", StringComparison.Ordinal))
            throw new NotSupportedException("not supported");
        _videoPlayer.Loop = loop;
        _videoPlayer.Prepare(url);
    }

    public void Stop() => _videoPlayer.Stop();

    protected override void OnCreated()
    {
        _videoPlayer = SceneObject.AddComponent<VideoPlayer>();
        _videoPlayer.Prepared = OnPrepared;
        _videoPlayer.EndReached = () => OnPlayCompleted?.Invoke();
    }

    protected override void OnDisabled() => Stop();

    private void OnPrepared()
    {
        ReadyToPlayCall?.Invoke();
        _videoPlayer.Muted = Muted;
        _videoPlayer.Play();
        SceneObject.GetOrAddComponent<RawImage>().Texture = _videoPlayer.Texture;
    }
}

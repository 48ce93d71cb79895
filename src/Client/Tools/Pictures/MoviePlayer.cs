namespace ClientOnly.Tools;

/// <summary>Plays a video from the web on the picture of its own object.</summary>
public sealed class MoviePlayer : Component
{
    private VideoPlayer m_VideoPlayer = null!;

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
        m_VideoPlayer.Loop = loop;
        m_VideoPlayer.Prepare(url);
    }

    public void Stop() => m_VideoPlayer.Stop();

    protected override void OnCreated()
    {
        m_VideoPlayer = SceneObject.AddComponent<VideoPlayer>();
        m_VideoPlayer.Prepared = OnPrepared;
        m_VideoPlayer.EndReached = () => OnPlayCompleted?.Invoke();
    }

    protected override void OnDisabled() => Stop();

    private void OnPrepared()
    {
        ReadyToPlayCall?.Invoke();
        m_VideoPlayer.Muted = Muted;
        m_VideoPlayer.Play();
        SceneObject.GetOrAddComponent<RawImage>().Texture = m_VideoPlayer.Texture;
    }
}

namespace Ombrel.Base;

/// <summary>How long to wait before something that failed is tried again: each time twice as long, until it has worked.</summary>
public sealed class RetryPause
{
    private const float Shortest = 0.5f, Longest = 16f;

    private float _next = Shortest;

    /// <summary>Seconds before the next try.</summary>
    public float Next()
    {
        float pause = _next;
        _next = Math.Min(2f * pause, Longest);
        return pause;
    }

    /// <summary>It has worked.</summary>
    public void Reset() => _next = Shortest;
}

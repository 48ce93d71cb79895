using System.Diagnostics;

namespace Ombrel.Base;

/// <summary>
/// Wall time and the time of drawn frames. The main loop calls <see cref="Advance"/> once a drawn frame;
/// tests move it by hand and may replace <see cref="Source"/>. Battle logic counts logic frames instead.
/// </summary>
public static class Clock
{
    private static readonly Stopwatch Watch = Stopwatch.StartNew();

    // After a day of play a float is too coarse to add a frame to it.
    private static double _time, _unscaledTime;

    /// <summary>Seconds since the start of the process, from wherever real time comes.</summary>
    public static Func<double> Source { get; set; } = () => Watch.Elapsed.TotalSeconds;

    /// <summary>Real seconds since the start of the process; runs on within a frame.</summary>
    public static double RealTime => Source();

    /// <summary>Factor between real and game time; 0 stands still.</summary>
    public static float TimeScale { get; set; } = 1f;

    /// <summary>Drawn frames a second that the main loop aims at; -1 leaves it to the screen.</summary>
    public static int TargetFrameRate { get; set; } = -1;

    /// <summary>Game seconds of the current drawn frame.</summary>
    public static float DeltaTime { get; private set; }

    /// <summary>Real seconds of the current drawn frame.</summary>
    public static float UnscaledDeltaTime { get; private set; }

    /// <summary>Game seconds up to the current drawn frame.</summary>
    public static float Time => (float)_time;

    /// <summary>Real seconds up to the current drawn frame.</summary>
    public static float UnscaledTime => (float)_unscaledTime;

    public static int FrameCount { get; private set; }

    public static void Advance(float realSeconds)
    {
        UnscaledDeltaTime = realSeconds;
        DeltaTime = realSeconds * TimeScale;
        _unscaledTime += UnscaledDeltaTime;
        _time += DeltaTime;
        FrameCount++;
    }

    /// <summary>Back to the state of a fresh process, for tests that measure time.</summary>
    public static void Reset()
    {
        TimeScale = 1f;
        TargetFrameRate = -1;
        DeltaTime = UnscaledDeltaTime = 0f;
        _time = _unscaledTime = 0;
        FrameCount = 0;
        Source = () => Watch.Elapsed.TotalSeconds;
    }
}

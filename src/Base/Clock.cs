using System.Diagnostics;

namespace Ombrel.Base;

/// <summary>
/// Wall time and the time of drawn frames. The main loop calls <see cref="Advance"/> once a drawn frame;
/// tests move it by hand and may replace <see cref="Source"/>. Battle logic counts logic frames instead.
/// </summary>
public static class Clock
{
    private static readonly Stopwatch Watch = Stopwatch.StartNew();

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
    public static float Time { get; private set; }

    /// <summary>Real seconds up to the current drawn frame.</summary>
    public static float UnscaledTime { get; private set; }

    public static int FrameCount { get; private set; }

    public static void Advance(float realSeconds)
    {
        UnscaledDeltaTime = realSeconds;
        DeltaTime = realSeconds * TimeScale;
        UnscaledTime += UnscaledDeltaTime;
        Time += DeltaTime;
        FrameCount++;
    }

    /// <summary>Back to the state of a fresh process, for tests that measure time.</summary>
    public static void Reset()
    {
        TimeScale = 1f;
        TargetFrameRate = -1;
        DeltaTime = UnscaledDeltaTime = Time = UnscaledTime = 0f;
        FrameCount = 0;
        Source = () => Watch.Elapsed.TotalSeconds;
    }
}

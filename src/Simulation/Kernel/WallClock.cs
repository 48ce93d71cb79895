namespace CSCommon.Common;

/// <summary>Real time for budgets, time-outs and stamps; never for anything that a battle decides by.</summary>
public static class WallClock
{
    public static long Milliseconds => (long)(Clock.RealTime * 1000.0);

    /// <summary>In units of 100 ns.</summary>
    public static long Ticks => (long)(Clock.RealTime * 10_000_000.0);
}

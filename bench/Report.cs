namespace Ombrel.Bench;

internal static class Report
{
    /// <summary>Prints a measured value beside its limit, and what the measured part allocated.</summary>
    public static void Line(string what, double value, double limit, string unit, long allocated, long mayAllocate = 0)
    {
        string verdict = value < limit && allocated <= mayAllocate ? "ok" : "TOO MUCH";
        Log.Info($"{what}: {value:0.000} {unit} (limit {limit} {unit}), {allocated} bytes allocated: {verdict}");
    }
}

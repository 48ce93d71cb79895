namespace Ombrel.Bench;

internal static class Report
{
    /// <summary>Prints a measured value beside its limit. False when it is over the limit or something allocated.</summary>
    public static bool Line(string what, double value, double limit, string unit, long allocated = 0)
    {
        bool good = value < limit && allocated == 0;
        Log.Info($"{(good ? "ok  " : "SLOW")} {what}: {value:0.000} {unit} (limit {limit} {unit}), {allocated} bytes allocated");
        return good;
    }
}

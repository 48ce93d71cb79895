using System.Text;

namespace Tulvo.Runtime;

/// <summary>How to measure the paths, by the service's own keys. What isn't set is left out.</summary>
public sealed class MeasureConfig
{
    public int? time;
    public int? RTT;
    public int? Loss;
    public int? Jitter;
    public int? quickTime;
    public int? quickRtt;
    public int? interval;
    public int? mode;
    public int? delayRemindTime;
    public bool? startForeground;
    public int? pingTimeout;
    public bool? disableQuickDetect;
    public bool? disableSlaveLossDetect;

    public override string ToString() => new StringBuilder().AppendRecord(
        (nameof(time), time),
        (nameof(RTT), RTT),
        (nameof(Loss), Loss),
        (nameof(Jitter), Jitter),
        (nameof(quickTime), quickTime),
        (nameof(quickRtt), quickRtt),
        (nameof(interval), interval),
        (nameof(mode), mode),
        (nameof(delayRemindTime), delayRemindTime),
        (nameof(startForeground), startForeground),
        (nameof(pingTimeout), pingTimeout),
        (nameof(disableQuickDetect), disableQuickDetect),
        (nameof(disableSlaveLossDetect), disableSlaveLossDetect)).ToString();
}

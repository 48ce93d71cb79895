namespace Tulvo.Runtime;

/// <summary>What went over one of the phone's paths.</summary>
public struct PathDetail
{
    public long rxBytes;
    public long txBytes;
    public float lost;

    /// <summary>Milliseconds.</summary>
    public int RTT;

    public PathType type;

    /// <summary>The network interface.</summary>
    public string ifName;

    public long txPackets;
    public long rxPackets;
    public long totalRxBytes;
    public long totalTxBytes;
    public long peakRxBytes;
    public long peakTxBytes;
}

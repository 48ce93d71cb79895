namespace Tulvo.Runtime;

/// <summary>Milliseconds there and back.</summary>
public sealed class UdpAssociateMetrics
{
    public int MobileRtt;
    public int WifiRtt;
    public int AccRtt;
}

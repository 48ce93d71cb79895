namespace CSCommon.Network;

/// <summary>The second ping on the performance overlay.</summary>
public static class IcmpPing
{
    public static string Host => PingWebsite.GetURL();

    public static string Ip => "";

    public static void Ping(string? host, int timeout) =>
        PingWebsite.Ping(delay => Performance.IcmpPing = delay == int.MaxValue ? -1 : delay);
}

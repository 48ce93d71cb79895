using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace CSCommon.Network;

/// <summary>The addresses behind a server's name that this machine can reach. One that didn't answer comes last the next time.</summary>
public static class ServerAddresses
{
    /// <summary>Which silence was each one's last; a clock would give two the same.</summary>
    private static readonly ConcurrentDictionary<IPAddress, long> Silent = [];

    private static long _silences;

    /// <summary>Asks the system.</summary>
    public static Func<string, IPAddress[]> Lookup { get; set; } = Dns.GetHostAddresses;

    public static IPAddress[] Find(string name) =>
        [.. Array.FindAll(Lookup(name), IsUsable).OrderBy(static address => Silent.GetValueOrDefault(address))];

    public static void PutLast(IPAddress address) => Silent[address] = Interlocked.Increment(ref _silences);

    private static bool IsUsable(IPAddress address) => address.AddressFamily switch
    {
        AddressFamily.InterNetwork => Socket.OSSupportsIPv4,
        AddressFamily.InterNetworkV6 => Socket.OSSupportsIPv6,
        _ => false,
    };
}

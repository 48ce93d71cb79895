using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace CSCommon.Network;

/// <summary>The addresses behind a server's name that this machine can reach. One that didn't answer comes last the next time.</summary>
public static class ServerAddresses
{
    /// <summary>Milliseconds that a known address waits for news. While packets get lost the system may take many seconds.</summary>
    private const int LookupTime = 1000;

    /// <summary>Which silence was each one's last; a clock would give two the same.</summary>
    private static readonly ConcurrentDictionary<IPAddress, long> Silent = [];

    /// <summary>What the names stood for the last time.</summary>
    private static readonly ConcurrentDictionary<string, IPAddress[]> Known = [];

    private static long _silences;

    /// <summary>Asks the system.</summary>
    public static Func<string, IPAddress[]> Lookup { get; set; } = Dns.GetHostAddresses;

    public static IPAddress[] Find(string name) =>
        [.. Array.FindAll(Ask(name), IsUsable).OrderBy(static address => Silent.GetValueOrDefault(address))];

    public static void PutLast(IPAddress address) => Silent[address] = Interlocked.Increment(ref _silences);

    private static IPAddress[] Ask(string name)
    {
        Task<IPAddress[]> answer = Task.Run(() => Known[name] = Lookup(name));
        if (Known.TryGetValue(name, out IPAddress[]? known))
        {
            Task.WaitAny([answer], LookupTime);
            if (!answer.IsCompletedSuccessfully)
                return known;
        }
        return answer.GetAwaiter().GetResult();
    }

    private static bool IsUsable(IPAddress address) => address.AddressFamily switch
    {
        AddressFamily.InterNetwork => Socket.OSSupportsIPv4,
        AddressFamily.InterNetworkV6 => Socket.OSSupportsIPv6,
        _ => false,
    };
}

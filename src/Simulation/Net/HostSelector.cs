using System.Net;
using System.Net.Sockets;
using Protocol;

namespace CSCommon.Network;

/// <summary>
/// Asks every access point of the battle server and chooses the one that answers first. One object for one choice.
/// </summary>
public sealed class HostSelector
{
    private const int Attempts = 3;
    private const int AttemptMS = 1000;
    private const float TimeOut = 3f;

    /// <summary>Seconds for all to answer. Later the first answer is enough: nobody waits for a dead access point.</summary>
    private const float Patience = 0.5f;

    private static readonly (int Lowest, int End)[] LocalPort = [(10000, 20000), (30000, 40000), (50000, 60000)];

    // Also guards itself and the count; probes that come too late write to nobody.
    private readonly List<HostData> _hosts = [];
    private readonly HostData _pingWeb = new();
    private Action<List<HostData>> _callback = null!;
    private int _requestCount;
    private int _returnCount;
    private float _elapse;

    /// <summary>
    /// Calls back once on the main loop, after three seconds at most: the hosts by their answers, and last a website for
    /// comparison.
    /// </summary>
    public void Select(IReadOnlyList<string> addresses, IReadOnlyList<int> ports, Action<List<HostData>> callback)
    {
        _callback = callback;
        _requestCount = addresses.Count + 1;
        for (int i = 0; i < addresses.Count; i++)
        {
            (int lowest, int end) = LocalPort[i % LocalPort.Length];
            _hosts.Add(new() { Address = addresses[i], Port = ports[i], LocalPort = Random.Shared.Next(lowest, end) });
        }
        foreach (HostData host in _hosts.ToArray())
            Task.Factory.StartNew(() => Probe(host), TaskCreationOptions.LongRunning);

        _pingWeb.Address = PingWebsite.GetURL();
        PingWebsite.Ping(delay =>
        {
            lock (_hosts)
                _returnCount++;
            _pingWeb.Success = true;
            _pingWeb.Ping = delay;
        });
        Scheduler.NeverPause.RepeatCallForever(0f, OnTick);
    }

    /// <summary>Nobody wants the choice any more.</summary>
    public void Cancel() => Scheduler.NeverPause.CancelCallback(OnTick);

    private void Probe(HostData host)
    {
        string ip = "";
        int ping = int.MaxValue;
        try
        {
            ping = Ask(host, out ip);
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            // It stays without an answer.
        }
        lock (_hosts)
        {
            host.Ip = ip;
            host.Ping = ping;
            host.Success = ping != int.MaxValue;
            _returnCount++;
        }
    }

    private static int Ask(HostData host, out string ip)
    {
        ip = "";
        if (ServerAddresses.Find(host.Address) is not [var address, ..])
            return int.MaxValue;
        try
        {
            return Ask(address, host, out ip);
        }
        catch (SocketException)
        {
            ServerAddresses.PutLast(address);
            throw;
        }
    }

    private static int Ask(IPAddress address, HostData host, out string ip)
    {
        using var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp)
        {
            SendTimeout = AttemptMS,
            ReceiveTimeout = AttemptMS,
        };
        socket.Bind(new IPEndPoint(address.AddressFamily == AddressFamily.InterNetwork ? IPAddress.Any : IPAddress.IPv6Any, host.LocalPort));
        socket.Connect(address, host.Port);
        ip = address.ToString();

        long start = WallClock.Milliseconds;
        byte[] request = Encoder.Encode((ushort)CsMsgType.MsgPingPongReq, new CsPingReq().ToByteArray());
        socket.Send(request);
        // A player whose network has just come back shouldn't wait for the next choice.
        for (int attempt = 1; attempt < Attempts && !socket.Poll(TimeSpan.FromMilliseconds(AttemptMS), SelectMode.SelectRead); attempt++)
            socket.Send(request);
        byte[] answer = new byte[1024];
        int length = socket.Receive(answer);
        return Decoder.DecodeMessageType(answer[..length]) == (ushort)CsMsgType.MsgPingPongRes
            ? (int)(WallClock.Milliseconds - start)
            : int.MaxValue;
    }

    private void OnTick(float elapsed)
    {
        _elapse += elapsed;
        List<HostData> result;
        lock (_hosts)
        {
            bool isEnough = _elapse > Patience && _hosts.Exists(host => host.Success);
            if (_returnCount < _requestCount && _elapse <= TimeOut && !isEnough)
                return;
            result = _hosts.ConvertAll(host => host.Clone());
        }
        Cancel();
        result.Sort((one, other) => one.Ping.CompareTo(other.Ping));
        if (result[0].Success)
            result[0].IsSelected = true;
        result.Add(_pingWeb);
        _callback(result);
    }
}

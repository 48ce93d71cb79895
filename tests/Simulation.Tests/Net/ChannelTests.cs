using System.Net;
using System.Net.Sockets;

namespace Ombrel.Simulation.Tests.Net;

/// <summary>Streams on this machine; datagrams are what the online battle is played over.</summary>
public sealed class ChannelTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly List<string> _heard = [];

    public ChannelTests()
    {
        _listener.Start();
        MNetwork.Instance.RegisterMessage(40000, bytes => _heard.Add(Convert.ToHexString(bytes)));
    }

    public void Dispose()
    {
        ServerAddresses.Lookup = Dns.GetHostAddresses;
        _listener.Dispose();
        _game.Dispose();
    }

    private void Open(int port, string name = "127.0.0.1", bool isUdp = false) =>
        MNetwork.Instance.Connect(MNetwork.NetChannel.Game, isUdp, name, port, state => _heard.Add(state.ToString()));

    private void WaitFor(string line)
    {
        for (int i = 0; i < 1000 && !_heard.Contains(line); i++)
        {
            Thread.Sleep(5);
            MNetwork.Instance.Update();
        }
        Assert.Contains(line, _heard);
    }

    [Fact]
    public void AStreamCarriesFramesBothWaysUntilItsEnd()
    {
        MNetwork hub = MNetwork.Instance;
        Open(((IPEndPoint)_listener.LocalEndpoint).Port);
        using (Socket server = _listener.AcceptSocket())
        {
            WaitFor("ConnectSuccess");
            server.Send([6, 0, 0x40]);
            Thread.Sleep(20);
            server.Send([0x9C, 1, 2, 5, 0, 0x40, 0x9C, 3]);
            WaitFor("03");
            Assert.Equal(["ConnectSuccess", "0102", "03"], _heard);

            for (byte i = 1; i <= 3; i++)
                hub.SendMessage((int)MNetwork.NetChannel.Game, i, [i, i]);
            byte[] received = new byte[18];
            for (int count = 0; count < received.Length;)
                count += server.Receive(received, count, received.Length - count, SocketFlags.None);
            Assert.Equal("060001000101060002000202060003000303", Convert.ToHexString(received));
        }
        // The end of a stream shows when something is sent.
        for (int i = 0; i < 20 && hub.IsConnected(MNetwork.NetChannel.Game); i++)
        {
            hub.SendMessage((int)MNetwork.NetChannel.Game, 1, []);
            Thread.Sleep(20);
        }
        WaitFor("BreakOff");
    }

    [Fact]
    public void WhereNobodyListensTheConnectionFails()
    {
        int port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        _listener.Stop();
        Open(port);
        WaitFor("ConnectFailed");
        Assert.False(MNetwork.Instance.IsConnected(MNetwork.NetChannel.Game));
    }

    [Theory]
    [InlineData(true, "Connect Server Error:连接服务器失败")]
    [InlineData(false)]
    public void ANameWithoutAnAddressFails(bool isUdp, params string[] logged)
    {
        ServerAddresses.Lookup = _ => [];
        var log = new List<string>();
        void Hear(LogLevel level, string text) => log.Add(text);
        Log.Written += Hear;
        Open(7000, "nowhere.test", isUdp);
        WaitFor("ConnectFailed");
        SpinWait.SpinUntil(() => log.Count >= logged.Length, 10_000); // the thread that has failed tells it last
        Thread.Sleep(50);
        Log.Written -= Hear;
        Assert.Equal(logged, log);
    }

    [Fact]
    public void AllAddressesOfANameAreTriedAndASilentOneComesLast()
    {
        IPAddress dead = IPAddress.Parse("127.0.0.2"), alive = IPAddress.Loopback;
        ServerAddresses.Lookup = _ => [dead, alive];
        Open(((IPEndPoint)_listener.LocalEndpoint).Port, "server.test");
        WaitFor("ConnectSuccess");
        Assert.Equal([alive, dead], ServerAddresses.Find("server.test"));

        // A datagram reaches nobody without any sign: only the silence tells.
        _heard.Clear();
        ServerAddresses.Lookup = _ => [IPAddress.Parse("127.0.0.3"), alive];
        Open(9, "server.test", isUdp: true);
        WaitFor("ConnectSuccess");
        MNetwork.Instance.Disconnect(MNetwork.NetChannel.Game, MNetwork.NetState.None);
        Assert.Equal(alive, ServerAddresses.Find("server.test")[0]);
    }

    /// <summary>While packets get lost the system asks for many seconds, and goes on so when the network is back.</summary>
    [Fact]
    public void WhoKnowsTheAddressDoesntWaitForASlowLookup()
    {
        ServerAddresses.Lookup = _ => [IPAddress.Loopback];
        ServerAddresses.Find("known.test");
        ServerAddresses.Lookup = _ =>
        {
            Thread.Sleep(3000);
            return [];
        };
        Assert.Equal([IPAddress.Loopback], ServerAddresses.Find("known.test"));
    }
}

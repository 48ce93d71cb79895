using System.Net;
using System.Net.Sockets;

namespace Ombrel.Simulation.Tests.Net;

public class ProxySocketTests
{
    private const string Header = "000000010A0000011B58";

    private static readonly IPEndPoint Target = new(IPAddress.Parse("10.0.0.1"), 7000);
    private readonly byte[] _buffer = new byte[64];

    private string Receive(ISocket socket) => Convert.ToHexString(_buffer, 0, socket.Receive(_buffer, 0, 64, SocketFlags.None, out _));

    [Fact]
    public void DatagramsCarryTheTargetAndOnlyItIsHeard()
    {
        using var relay = new SocksRelay();
        using ISocket socket = SocketFactory.CreateProxy(IPAddress.Loopback, relay.Port, reliable: false, null);
        Assert.Equal("call Connect first", Assert.Throws<InvalidOperationException>(() => Receive(socket)).Message);
        socket.Connect(Target);
        Assert.Equal("05030001000000000000", relay.Request);

        Assert.Equal(14, socket.Send([1, 2, 3, 4, 5], 1, 4, SocketFlags.None, out _));
        Assert.Equal(Header + "02030405", relay.Receive());

        relay.Send("000000010A0000021B58" + "EE");
        relay.Send(Header + "0708");
        Assert.Equal("0708", Receive(socket));
        relay.Send(Header);
        Assert.Equal("", Receive(socket));
        relay.Send("0000000109");
        string error = Assert.Throws<InvalidDataException>(() => Receive(socket)).Message;
        Assert.Equal("received raw data length (5) is less than socks5 header length (10)", error);

        socket.Close();
        socket.Close();
        Assert.Equal("closed or disposed", Assert.Throws<InvalidOperationException>(() => Receive(socket)).Message);
    }

    [Theory]
    [InlineData("0102616203636465", true)]
    [InlineData("0102616203000000", false)]
    public void AStreamIsAskedForWithNameAndPassword(string wanted, bool isRight)
    {
        using var relay = new SocksRelay(wanted);
        using ISocket socket = SocketFactory.CreateProxy(IPAddress.Loopback, relay.Port, reliable: true, new("ab", "cde"));
        if (!isRight)
        {
            Assert.Throws<ProtocolViolationException>(() => socket.Connect(Target));
            return;
        }
        socket.Connect(Target);
        Assert.Equal("050100010A0000011B58", relay.Request);
        Assert.Equal(3, socket.Send([1, 2, 3], 0, 3, SocketFlags.None, out _));
        Assert.Equal("010203", Receive(socket));
    }
}

using System.Net;
using System.Net.Sockets;

namespace CSCommon.Network;

/// <summary>A channel over a stream. It never takes the accelerated way.</summary>
public sealed class TcpSocket(MNetwork hub, MNetwork.NetChannel channel) : ChannelSocket(hub, channel, loopSize: 2 * BufferSize)
{
    /// <summary>Milliseconds for one address.</summary>
    private const int LongestConnect = 5000;

    public override bool IsUDP => false;

    protected override string ReceiveFailure => "Socket Break Off:";

    protected override string SendFailure => "TcpSocket:SendThread ";

    protected override string CloseFailure => "Disconect Error:";

    protected override string Describe(Exception error) => error.Message;

    protected override ISocket Open(IPAddress address, int port)
    {
        SetUsingAcc(false);
        ISocket socket = Own(SocketFactory.CreateDirect(new(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp)
        {
            ReceiveBufferSize = BufferSize,
            SendBufferSize = BufferSize,
            NoDelay = true,
        }));
        // The system itself would wait for minutes.
        using var patience = new CancellationTokenSource(LongestConnect);
        socket.Socket.ConnectAsync(new IPEndPoint(address, port), patience.Token).AsTask().GetAwaiter().GetResult();
        return socket;
    }

    // An ended stream returns at once, again and again, until a send or the heartbeat notices.
    protected override void HandleNothingReceived(SocketError error)
    {
        base.HandleNothingReceived(error);
        Thread.Sleep(Pause);
    }
}

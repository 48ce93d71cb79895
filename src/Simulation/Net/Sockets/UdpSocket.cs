using System.Net;
using System.Net.Sockets;

namespace CSCommon.Network;

/// <summary>A channel over datagrams, through the acceleration service while that runs.</summary>
public sealed class UdpSocket(MNetwork hub, MNetwork.NetChannel channel) : ChannelSocket(hub, channel, loopSize: BufferSize)
{
    public override bool IsUDP => true;

    protected override string NoAddress => IsAccelerated ? "连接服务器失败，没有支持的地址" : "连接服务器失败";

    protected override string ReceiveFailure => "Receive exception:";

    protected override string SendFailure => "Send message error: ";

    protected override string CloseFailure => "Disconnect Error:";

    protected override string Describe(Exception error) => error.ToString();

    private bool IsAccelerated => Hub.AccClient is { AccServerState: OrvikOperationState.Started, ShouldUseAcc: true };

    protected override ISocket Open(IPAddress address, int port)
    {
        bool accelerated = IsAccelerated;
        Log.Info($"Connect Server: {Hub.AccClient.AccServerState}, shouldUse: {Hub.AccClient.ShouldUseAcc}");
        if (accelerated)
            Log.Info("Connect Server: 使用加速");
        SetUsingAcc(accelerated);
        ISocket socket = accelerated ? OpenAccelerated(address, port) : OpenDirect(address, port);
        LocalPort = (socket.LocalEndPoint as IPEndPoint)?.Port ?? 0;
        return socket;
    }

    private ISocket OpenAccelerated(IPAddress address, int port)
    {
        Hub.AccClient.Connect(address, port, reliable: false);
        ISocket socket = Own(Hub.AccClient.Socket ?? throw new IOException("The acceleration has just ended"));
        socket.Socket.ReceiveBufferSize = socket.Socket.SendBufferSize = BufferSize;
        Log.Info($"战斗服IP: {address}:{port} {address.AddressFamily}");
        return socket;
    }

    private ISocket OpenDirect(IPAddress address, int port)
    {
        ISocket socket = Own(SocketFactory.CreateDirect(new(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp)
        {
            ReceiveBufferSize = BufferSize,
            SendBufferSize = BufferSize,
        }));
        var server = new IPEndPoint(address, port);
        socket.Connect(server);
        Log.Info($"战斗服IP：{server} {address.AddressFamily}");
        return socket;
    }

    protected override void HandleNothingReceived(SocketError error)
    {
        if (error != SocketError.Success)
            throw new IOException("Receive message error: " + error);
        base.HandleNothingReceived(error);
    }

    public override void Disconnect()
    {
        base.Disconnect();
        Hub.OnUdpSocketDisconnected();
    }
}

namespace CSCommon.Network;

/// <summary>One connection to a server. Its own threads receive and send.</summary>
public interface ISocketChannel
{
    MNetwork.NetChannel Channel { get; }

    MNetwork.NetState State { get; }

    /// <summary>Datagrams; else a stream.</summary>
    bool IsUDP { get; }

    /// <summary>Of a datagram channel, once it is connected.</summary>
    int LocalPort { get; }

    /// <summary>Received messages are handled as they arrive, on the main thread.</summary>
    bool ExecuteOnMainThread { get; }

    void Connect(string ip, int port);

    void Disconnect();

    void SendMessage(ushort msgType, byte[] body);
}

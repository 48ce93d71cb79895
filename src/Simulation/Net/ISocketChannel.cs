namespace CSCommon.Network;

/// <summary>One connection to a server. Its own threads receive and send.</summary>
public interface ISocketChannel
{
    MNetwork.NetChannel Channel { get; }

    MNetwork.NetState State { get; }

    int LocalPort { get; }

    /// <summary>Received messages are handled as they arrive, on the main thread.</summary>
    bool ExecuteOnMainThread { get; }

    void Connect(string ip, int port);

    void Disconnect();

    void SendMessage(ushort msgType, byte[] body);
}

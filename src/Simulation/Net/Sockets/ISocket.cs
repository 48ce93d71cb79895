using System.Net;
using System.Net.Sockets;

namespace CSCommon.Network;

/// <summary>A blocking connection to one peer, direct or through a proxy. Closing it ends what blocks on it.</summary>
public interface ISocket : IDisposable
{
    /// <summary>The system's socket underneath.</summary>
    Socket Socket { get; }

    bool Connected { get; }

    EndPoint? LocalEndPoint { get; }

    void Connect(EndPoint remoteEP);

    int Send(byte[] buffer, int offset, int size, SocketFlags socketFlags, out SocketError errorCode);

    int Receive(byte[] buffer, int offset, int size, SocketFlags socketFlags, out SocketError errorCode);

    void Close();
}

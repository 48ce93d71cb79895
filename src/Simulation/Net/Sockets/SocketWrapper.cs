using System.Net;
using System.Net.Sockets;

namespace CSCommon.Network;

/// <summary>A socket of the system as it is.</summary>
public sealed class SocketWrapper(Socket socket) : ISocket
{
    public Socket Socket => socket;

    public bool Connected => socket.Connected;

    public EndPoint? LocalEndPoint => socket.LocalEndPoint;

    public void Connect(EndPoint remoteEP) => socket.Connect(remoteEP);

    public int Send(byte[] buffer, int offset, int size, SocketFlags socketFlags, out SocketError errorCode) =>
        socket.Send(buffer, offset, size, socketFlags, out errorCode);

    public int Receive(byte[] buffer, int offset, int size, SocketFlags socketFlags, out SocketError errorCode) =>
        socket.Receive(buffer, offset, size, socketFlags, out errorCode);

    /// <summary>Its addresses can be read until it is disposed.</summary>
    public void Close() => socket.Shutdown(SocketShutdown.Both);

    public void Dispose() => socket.Dispose();
}

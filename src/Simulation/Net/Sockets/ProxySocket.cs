using System.Buffers;
using System.Net;
using System.Net.Sockets;

namespace CSCommon.Network;

/// <summary>Reaches its target through a SOCKS5 proxy. Datagrams carry the target's address in front of them.</summary>
public sealed class ProxySocket(IPAddress proxyAddress, int proxyPort, bool reliable, NetworkCredential? credential) : ISocket
{
    private const int LongestHeader = 22;

    private readonly SocksClient _socksClient = new(proxyAddress, proxyPort, credential);
    private volatile bool _disposed;
    private volatile bool _closed;

    /// <summary>Goes before each datagram: two zeros, no fragment, the target. None before <see cref="Connect"/>.</summary>
    private byte[]? _header;

    public Socket Socket => _socksClient.Relay ?? _socksClient.Control;

    public bool Connected => Socket.Connected;

    public EndPoint? LocalEndPoint => Socket.LocalEndPoint;

    public void Connect(EndPoint remoteEP)
    {
        ThrowIfClosed();
        if (remoteEP is not IPEndPoint { AddressFamily: AddressFamily.InterNetwork or AddressFamily.InterNetworkV6 } target)
            throw new NotSupportedException("unsupported AddressFamily: " + remoteEP.AddressFamily);
        _header = [0, 0, 0, .. SocksClient.Write(target.Address, target.Port)];
        if (reliable)
            _socksClient.ConnectTo(target.Address, target.Port);
        else
            _socksClient.Associate();
    }

    public int Send(byte[] buffer, int offset, int size, SocketFlags socketFlags, out SocketError errorCode)
    {
        byte[] header = HeaderOfOpenSocket();
        if (reliable)
        {
            errorCode = SocketError.Success;
            for (int sent = 0; sent < size;)
                sent += _socksClient.Control.Send(buffer, offset + sent, size - sent, SocketFlags.None);
            return size;
        }
        Socket relay = _socksClient.Relay ?? throw NotConnected();
        byte[] datagram = ArrayPool<byte>.Shared.Rent(header.Length + size);
        try
        {
            header.CopyTo(datagram, 0);
            Buffer.BlockCopy(buffer, offset, datagram, header.Length, size);
            return relay.Send(datagram, 0, header.Length + size, socketFlags, out errorCode);
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(datagram);
        }
    }

    public int Receive(byte[] buffer, int offset, int size, SocketFlags socketFlags, out SocketError errorCode)
    {
        byte[] header = HeaderOfOpenSocket();
        if (reliable)
        {
            errorCode = SocketError.Success;
            return _socksClient.Control.Receive(buffer, offset, size, SocketFlags.None);
        }
        Socket relay = _socksClient.Relay ?? throw NotConnected();
        byte[] datagram = ArrayPool<byte>.Shared.Rent(size + LongestHeader);
        try
        {
            while (true)
            {
                int length = relay.Receive(datagram, 0, size + LongestHeader, socketFlags, out errorCode);
                if (errorCode != SocketError.Success)
                    return 0;
                int start = HeaderLength(datagram, length);
                // Others may write to the relay too: only the target is heard.
                if (!datagram.AsSpan(0, start).SequenceEqual(header))
                    continue;
                int count = int.Min(length - start, size);
                Buffer.BlockCopy(datagram, start, buffer, offset, count);
                return count;
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(datagram);
        }
    }

    private static int HeaderLength(byte[] datagram, int length)
    {
        int header = length < 4 ? 10 : datagram[3] switch
        {
            SocksClient.IPv4 => 10,
            SocksClient.IPv6 => LongestHeader,
            _ => throw new ProtocolViolationException($"The proxy sent an unknown kind of address: {datagram[3]}"),
        };
        return length >= header
            ? header
            : throw new InvalidDataException($"received raw data length ({length}) is less than socks5 header length ({header})");
    }

    private byte[] HeaderOfOpenSocket()
    {
        ThrowIfClosed();
        return _header ?? throw NotConnected();
    }

    private static InvalidOperationException NotConnected() => new("call Connect first");

    private void ThrowIfClosed()
    {
        if (_closed || _disposed)
            throw new InvalidOperationException("closed or disposed");
    }

    public void Close()
    {
        if (_closed)
            return;
        _closed = true;
        Dispose();
    }

    public void Dispose()
    {
        if (_disposed)
            return;
        _disposed = true;
        _socksClient.Dispose();
    }
}

using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace CSCommon.Network;

/// <summary>Asks a SOCKS5 proxy for a stream to a target or for a relay of datagrams (RFC 1928, 1929).</summary>
internal sealed class SocksClient(IPAddress proxyAddress, int proxyPort, NetworkCredential? credential) : IDisposable
{
    public const byte IPv4 = 1;
    public const byte IPv6 = 4;

    private const byte Version = 5;
    private const byte NoLogin = 0;
    private const byte PasswordLogin = 2;
    private const byte ConnectCommand = 1;
    private const byte AssociateCommand = 3;

    /// <summary>Milliseconds that the proxy may take for an answer.</summary>
    private const int Patience = 10000;

    private enum AddressType : byte { IPv4 = 1, Name = 3, IPv6 = 4 }

    /// <summary>To the proxy; after <see cref="ConnectTo"/> it leads on to the target.</summary>
    public Socket Control { get; } = new(proxyAddress.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };

    /// <summary>Carries datagrams to and from the proxy's relay. It lives as long as <see cref="Control"/> is open.</summary>
    public Socket? Relay { get; private set; }

    /// <summary>An address as the protocol writes it: type, bytes, port.</summary>
    public static byte[] Write(IPAddress address, int port)
    {
        byte[] bytes = address.GetAddressBytes();
        byte[] text = [bytes.Length == 4 ? IPv4 : IPv6, .. bytes, 0, 0];
        BinaryPrimitives.WriteUInt16BigEndian(text.AsSpan(text.Length - 2), (ushort)port);
        return text;
    }

    public void ConnectTo(IPAddress address, int port) => Request(ConnectCommand, address, port);

    public void Associate()
    {
        IPEndPoint relay = Request(AssociateCommand, IPAddress.Any, 0);
        // A proxy that names no address means its own.
        if (relay.Address.Equals(IPAddress.Any) || relay.Address.Equals(IPAddress.IPv6Any))
            relay.Address = proxyAddress;
        Relay = new(relay.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        Relay.Connect(relay);
    }

    private IPEndPoint Request(byte command, IPAddress address, int port)
    {
        Control.SendTimeout = Control.ReceiveTimeout = Patience;
        Control.Connect(proxyAddress, proxyPort);
        Login();
        Send([Version, command, 0, .. Write(address, port)]);
        byte[] answer = Read(4);
        if (answer[0] != Version || answer[1] != 0)
            throw new ProtocolViolationException($"The proxy refused the request: {answer[1]}");
        IPEndPoint bound = ReadAddress((AddressType)answer[3]);
        Control.SendTimeout = Control.ReceiveTimeout = 0;
        return bound;
    }

    private void Login()
    {
        Send(credential == null ? [Version, 1, NoLogin] : [Version, 2, NoLogin, PasswordLogin]);
        byte[] method = Read(2);
        if (method[0] == Version && method[1] == NoLogin)
            return;
        if (method[0] != Version || method[1] != PasswordLogin || credential == null)
            throw new ProtocolViolationException($"The proxy wants another login: {method[1]}");

        byte[] name = Encoding.UTF8.GetBytes(credential.UserName), password = Encoding.UTF8.GetBytes(credential.Password);
        if (name.Length is 0 or > byte.MaxValue || password.Length is 0 or > byte.MaxValue)
            throw new ProtocolViolationException("A name or password of the proxy has 1 to 255 bytes");
        Send([1, (byte)name.Length, .. name, (byte)password.Length, .. password]);
        if (Read(2)[1] != 0)
            throw new ProtocolViolationException("The proxy refused the login");
    }

    private IPEndPoint ReadAddress(AddressType type)
    {
        byte[] address = type switch
        {
            AddressType.IPv4 => Read(4),
            AddressType.IPv6 => Read(16),
            AddressType.Name => Read(Read(1)[0]),
            _ => throw new ProtocolViolationException($"The proxy answered with an unknown kind of address: {type}"),
        };
        int port = BinaryPrimitives.ReadUInt16BigEndian(Read(2));
        return new(type == AddressType.Name ? IPAddress.Any : new IPAddress(address), port);
    }

    private void Send(byte[] bytes) => Control.Send(bytes);

    private byte[] Read(int count)
    {
        byte[] bytes = new byte[count];
        for (int read = 0; read < count;)
        {
            int more = Control.Receive(bytes, read, count - read, SocketFlags.None);
            if (more == 0)
                throw new ProtocolViolationException("The proxy closed the connection");
            read += more;
        }
        return bytes;
    }

    public void Dispose()
    {
        Relay?.Dispose();
        Control.Dispose();
    }
}

using System.Net;
using System.Net.Sockets;

namespace Ombrel.Simulation.Tests.Net;

/// <summary>A SOCKS5 proxy for one client. What the client sends by datagrams arrives at the test, as it is.</summary>
internal sealed class SocksRelay : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly Socket _relay = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveTimeout = 10000 };
    private EndPoint _client = new IPEndPoint(IPAddress.Any, 0);

    /// <param name="login">The name and password that it wants, as the protocol writes them.</param>
    public SocksRelay(string? login = null)
    {
        _relay.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        _listener.Start();
        new Thread(() => Serve(login)) { IsBackground = true }.Start();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    /// <summary>The client's last request.</summary>
    public string Request { get; private set; } = "";

    private void Serve(string? login)
    {
        try
        {
            using Socket client = _listener.AcceptSocket();
            byte[] buffer = new byte[512];
            client.Receive(buffer);
            client.Send([5, (byte)(login == null ? 0 : 2)]);
            if (login != null)
            {
                string given = Convert.ToHexString(buffer, 0, client.Receive(buffer));
                client.Send([1, (byte)(given == login ? 0 : 1)]);
            }
            Request = Convert.ToHexString(buffer, 0, client.Receive(buffer));
            int port = ((IPEndPoint)_relay.LocalEndPoint!).Port;
            client.Send([5, 0, 0, 1, 0, 0, 0, 0, (byte)(port >> 8), (byte)port]);
            // A stream is sent back as it came.
            for (int count; (count = client.Receive(buffer)) > 0;)
                client.Send(buffer, 0, count, SocketFlags.None);
        }
        catch (Exception e) when (e is SocketException or InvalidOperationException)
        {
            // The test is over, perhaps before this thread has begun to listen.
        }
    }

    public string Receive()
    {
        byte[] buffer = new byte[512];
        return Convert.ToHexString(buffer, 0, _relay.ReceiveFrom(buffer, ref _client));
    }

    public void Send(string hex) => _relay.SendTo(Convert.FromHexString(hex), _client);

    public void Dispose()
    {
        _listener.Dispose();
        _relay.Dispose();
    }
}

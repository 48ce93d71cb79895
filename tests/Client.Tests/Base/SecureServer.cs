using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Ombrel.Client.Tests.Base;

/// <summary>Offers a server of this machine at an https address, too: it takes off the encryption and passes everything on.</summary>
internal sealed class SecureServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);

    public SecureServer(string plainAddress, X509Certificate2 certificate)
    {
        _listener.Start();
        Address = $"https://127.0.0.1:{((IPEndPoint)_listener.LocalEndpoint).Port}/";
        _ = Accept(new Uri(plainAddress).Port, certificate);
    }

    public string Address { get; }

    public void Dispose() => _listener.Dispose();

    private async Task Accept(int port, X509Certificate2 certificate)
    {
        try
        {
            while (true)
                _ = Pass(await _listener.AcceptTcpClientAsync(), port, certificate);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // It has been closed.
        }
    }

    private static async Task Pass(TcpClient client, int port, X509Certificate2 certificate)
    {
        try
        {
            using (client)
            using (var server = new TcpClient("127.0.0.1", port))
            await using (var secure = new SslStream(client.GetStream()))
            {
                await secure.AuthenticateAsServerAsync(certificate);
                await Task.WhenAny(secure.CopyToAsync(server.GetStream()), server.GetStream().CopyToAsync(secure));
            }
        }
        catch (Exception e) when (e is IOException or SocketException or AuthenticationException)
        {
            // The client has hung up, or doesn't trust the certificate.
        }
    }
}

using System.Net;
using System.Net.Sockets;

namespace CSCommon.Network;

public static class SocketFactory
{
    public static ISocket CreateDirect(Socket socket) => new SocketWrapper(socket);

    /// <param name="reliable">A stream to the target; else datagrams.</param>
    public static ISocket CreateProxy(IPAddress proxyAddress, int proxyPort, bool reliable, NetworkCredential? credential) =>
        new ProxySocket(proxyAddress, proxyPort, reliable, credential);
}

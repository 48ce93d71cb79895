using System.Net;

namespace Ombrel.Client.Tests.Base;

/// <summary>Answers HTTP requests on this machine, one after the other unless it is told to answer side by side.</summary>
internal sealed class TestServer : IDisposable
{
    private readonly HttpListener _listener = new();

    public string Address { get; }

    public TestServer(Action<HttpListenerContext> answer, bool sideBySide = false)
    {
        using (var probe = new System.Net.Sockets.TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }
        _listener.Prefixes.Add(Address);
        _listener.Start();
        new Thread(() =>
        {
            while (true)
            {
                HttpListenerContext context;
                try
                {
                    context = _listener.GetContext();
                }
                catch (Exception e) when (e is HttpListenerException or InvalidOperationException)
                {
                    return; // the test is over, perhaps before this thread has begun to listen
                }
                if (sideBySide)
                    _ = Task.Run(() => Answer(answer, context));
                else
                    Answer(answer, context);
            }
        }) { IsBackground = true }.Start();
    }

    public void Dispose() => _listener.Close();

    private static void Answer(Action<HttpListenerContext> answer, HttpListenerContext context)
    {
        try
        {
            answer(context);
            context.Response.Close();
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or IOException)
        {
            // The client has hung up.
        }
    }
}

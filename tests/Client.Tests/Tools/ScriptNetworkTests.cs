using System.Net;
using System.Net.Sockets;
using System.Text;
using ClientOnly.Tools;
using Ombrel.Client.Tests.Base;

namespace Ombrel.Client.Tests.Tools;

/// <summary>What scripts and menus do over the network by themselves.</summary>
public sealed class ScriptNetworkTests : IDisposable
{
    private readonly LuaRuntime _lua = new();
    private readonly List<string> _heard = [], _log = [];

    public ScriptNetworkTests()
    {
        SceneManager.Reset();
        Scheduler.Destroy();
        MNetwork.Destroy();
        Log.Written += Hear;
        _lua.Publish("Test", [("Hear", lua =>
        {
            _heard.Add(lua.Text(1)!);
            return 0;
        }, false)]);
        _lua.Publish(typeof(MNetwork));
        _lua.Publish(typeof(HttpRequest));
        _lua.Run("hear, http, net = Host.Test.Hear, Host.HttpRequest.Instance, Host.MNetwork.Instance", "test");
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        MNetwork.Destroy();
        _lua.Dispose();
        SceneManager.Reset();
        (ChatServiceClient.ChatProgress, ChatServiceClient.ChatDone) = (null, null);
        Set(null, null);
    }

    private void Hear(LogLevel level, string text) => _log.Add(text);

    private void WaitFor(int count)
    {
        for (int i = 0; i < 2000 && _heard.Count < count; i++)
        {
            Thread.Sleep(5);
            MainLoop.Drain();
            MNetwork.Instance.Update();
            Scheduler.NeverPause.Update(0.1f);
        }
        Assert.Equal(count, _heard.Count);
    }

    [Fact]
    public void ScriptsOpenAChannelOfTheirOwn()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        _lua.Run($$"""
            net:RegisterMessageLua(40000, function(bytes) hear("got " .. bytes) end)
            net:ConnectLua(1, false, "127.0.0.1", {{((IPEndPoint)listener.LocalEndpoint).Port}}, function(state)
                hear("state " .. state)
                if state == 3 then net:SendMessage(1, 7, "a\0b") end
            end)
            """, "=test");
        using Socket server = listener.AcceptSocket();
        WaitFor(1);
        byte[] sent = new byte[7];
        server.Receive(sent);
        Assert.Equal("07000700610062", Convert.ToHexString(sent));
        server.Send([6, 0, 0x40, 0x9C, (byte)'o', (byte)'k']);
        WaitFor(2);
        Assert.Equal(["state 3", "got ok"], _heard);
    }

    [Fact]
    public void EachRequestAnswersItsOwnFunction()
    {
        int failures = 0;
        using var server = new TestServer(context =>
        {
            string path = context.Request.Url!.AbsolutePath;
            if (path == "/down" || (path == "/once" && failures++ == 0))
                context.Response.StatusCode = 503;
            string body = new StreamReader(context.Request.InputStream).ReadToEnd();
            context.Response.OutputStream.Write(Encoding.UTF8.GetBytes($"{context.Request.HttpMethod}{path}{body}"));
        });
        _lua.Run($$"""
            local at = "{{server.Address}}"
            http:LuaRequestAsync(nil, function() hear("nobody") end)
            http:LuaRequestAsync(at .. "once", function(text) hear("1 " .. text) end)
            http:LuaRequestAsync(at .. "down", function(text) hear("2 " .. text) end)
            http:PingLuaRequestAsync(at .. "down", function(text) hear("3 " .. text) end)
            http:RequestAsyncPOST(at .. "form?a=1&b=2", function(text) hear("4 " .. text) end)
            """, "=test");
        WaitFor(4);
        Assert.Equal(["1 GET/once", "2 503", "3 503", "4 POST/forma=1&b=2"], _heard.Order());
    }

    private static void Set(string? url, string? key)
    {
        Environment.SetEnvironmentVariable("OMBREL_CHATURL", url);
        Environment.SetEnvironmentVariable("OMBREL_CHATKEY", key);
    }

    [Theory]
    [InlineData(200, "ab\n|c|\n|True")]
    [InlineData(500, "ab\n|c|False")]
    public void TheChatPassesAnAnswerOnAsItComes(int status, string expected)
    {
        string question = "";
        using var rest = new ManualResetEventSlim();
        using var server = new TestServer(context =>
        {
            question = context.Request.Headers["Authorization"] + new StreamReader(context.Request.InputStream).ReadToEnd();
            context.Response.StatusCode = status;
            context.Response.SendChunked = true;
            void Write(string text)
            {
                context.Response.OutputStream.Write(Encoding.UTF8.GetBytes(text));
                context.Response.OutputStream.Flush();
            }
            Write("event:message.delta\ndata:{\"type\":\"answer\",\"content\":\"a b\"}\n\nevent:message.delta\ndata:{\"type\":\"ans");
            rest.Wait(10000);
            Write("wer\",\"content\":\"c\"}\n\nevent:message.completed\ndata:{\"type\":\"answer\",\"content\":\"ab c\"}\n\n");
        });
        ChatServiceClient.ChatProgress = _heard.Add;
        ChatServiceClient.ChatDone = done => _heard.Add(done.ToString());

        Set("http://chat.test/v3/chat", "secret");
        ChatServiceClient.SendMessage("Not without encryption");
        Assert.Equal(["False"], _heard);
        _heard.Clear();

        Set(server.Address, "secret");
        ChatServiceClient.SendMessage("谁\"?");
        WaitFor(1);
        rest.Set();
        WaitFor(expected.Split('|').Length);
        Assert.Equal(expected, string.Join('|', _heard));
        Assert.StartsWith("Bearer secret{\"bot_id\":\"\",\"user_id\":\"0\",\"stream\":true,\"additional_messages\":[{\"content\":\"谁\\\"?\",", question);
        Assert.DoesNotContain(_log, line => line.Contains("secret"));
    }
}

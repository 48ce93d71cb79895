using System.Net;
using System.Text;
using WebRequest = Ombrel.Base.WebRequest;

namespace Ombrel.Client.Tests.Base;

public sealed class ServiceTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose()
    {
        Preferences.Close();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void WorkFromOtherThreadsRunsOnTheLoopInOrder()
    {
        var done = new List<int>();
        var thread = new Thread(() =>
        {
            MainLoop.Post(() => done.Add(1));
            MainLoop.Post(() => throw new InvalidOperationException("stays alone"));
            MainLoop.Post(() => MainLoop.Post(() => done.Add(3)));
            MainLoop.Post(() => done.Add(2));
        });
        thread.Start();
        thread.Join();
        Assert.Empty(done);
        MainLoop.Drain();
        Assert.Equal([1, 2], done);
        MainLoop.Drain();
        Assert.Equal([1, 2, 3], done);
    }

    [Fact]
    public void PausesGrowUntilSomethingHasWorked()
    {
        var pause = new RetryPause();
        Assert.Equal([0.5f, 1, 2, 4, 8, 16, 16], Enumerable.Range(0, 7).Select(_ => pause.Next()));
        pause.Reset();
        Assert.Equal(0.5f, pause.Next());
    }

    [Fact]
    public void PreferencesOutlastTheProgramAndABrokenFile()
    {
        string path = Path.Combine(_folder, "preferences.json");
        Preferences.Open(path);
        Preferences.SetInt("NetworkAddSpeed", -1);
        Preferences.SetFloat("volume", 0.3f);
        Preferences.SetString("name", "战斗 \"x\"");
        MainLoop.Drain();
        File.WriteAllText(path + ".new", "half a fi"); // as a crash while writing leaves it
        Preferences.Open(path);
        Assert.Equal((-1, 0.3f, "战斗 \"x\"", 7), (Preferences.GetInt("NetworkAddSpeed"), Preferences.GetFloat("volume"), Preferences.GetString("name"), Preferences.GetInt("absent", 7)));

        File.WriteAllText(path, "{ \"name\": ");
        Preferences.Open(path);
        Assert.False(Preferences.Has("name"));
        Preferences.SetInt("gone", 1);
        Preferences.Save();
        Preferences.Delete("gone");
        Preferences.Save();
        Preferences.Open(path);
        Assert.False(Preferences.Has("gone"));
        Preferences.SetInt("again", 1);
        Preferences.Save();
        Preferences.Open(path);
        Assert.Equal(1, Preferences.GetInt("again"));
    }

    [Fact]
    public void JsonKeepsDefaultsAndOrderAndTellsNoSecrets()
    {
        Assert.Equal("{\"b\":2,\"a\":\"中\"}", Json.Write(new Sample()));
        Sample read = Json.Read<Sample>("{ \"a\": \"x\", \"unknown\": 1 }", "test")!;
        Assert.Equal((2, "x"), (read.b, read.a));
        var lines = new List<string>();
        void Listen(LogLevel level, string text) => lines.Add(text);
        Log.Written += Listen;
        Assert.Null(Json.Read<Sample>("{ \"b\": \"secret\" }", "test"));
        Log.Written -= Listen;
        Assert.DoesNotContain("secret", Assert.Single(lines));
    }

    private sealed class Sample
    {
        public int b = 2;
        public string a = "中";
    }

    [Fact]
    public void RequestsTellSuccessStatusAndSilenceApart()
    {
        using var server = new TestServer(context =>
        {
            (HttpListenerRequest request, HttpListenerResponse answer) = (context.Request, context.Response);
            string body = new StreamReader(request.InputStream).ReadToEnd();
            switch (request.Url!.AbsolutePath)
            {
                case "/late":
                    Thread.Sleep(1500);
                    break;
                case "/missing":
                    answer.StatusCode = 404;
                    break;
            }
            answer.Headers["X-Method"] = request.HttpMethod;
            byte[] text = Encoding.UTF8.GetBytes($"{request.ContentType?.Split(';')[0]}|{body}");
            answer.OutputStream.Write(text);
        });

        WebRequest post = Finish(WebRequest.Post(server.Address + "echo", "你好"u8.ToArray(), "text/plain"));
        Assert.Equal((true, 200, "text/plain|你好", "POST", 1f), (post.Succeeded, post.StatusCode, post.Text, post.GetAnswerHeader("x-method"), post.Progress));

        var form = new WebRequest(server.Address + "form", "POST");
        form.AddField("key", "value");
        form.AddFile("file", [65, 66], "a\"b\r\n.txt");
        Finish(form);
        Assert.Contains("name=\"key\"\r\n\r\nvalue", form.Text);
        Assert.Contains("name=\"file\"; filename=\"a%22b.txt\"\r\n\r\nAB", form.Text);

        string path = Path.Combine(_folder, "download");
        Assert.True(Finish(new WebRequest(server.Address + "get") { File = path }).Succeeded);
        Assert.Equal("|", File.ReadAllText(path));
        WebRequest missing = Finish(new WebRequest(server.Address + "missing") { File = path });
        Assert.Equal((false, true, 404), (missing.Succeeded, missing.IsStatusError, missing.StatusCode));
        Assert.Equal("|", File.ReadAllText(path));

        WebRequest late = Finish(new WebRequest(server.Address + "late") { Timeout = 1 });
        Assert.Equal((false, false, 0, "Request timeout"), (late.Succeeded, late.IsStatusError, late.StatusCode, late.Error));
        Assert.False(Finish(new WebRequest("file:///etc/passwd")).Succeeded);
    }

    private static WebRequest Finish(WebRequest request)
    {
        WebRequest? heard = null;
        request.Completed += done => heard = done;
        request.Send();
        Assert.True(SpinWait.SpinUntil(() =>
        {
            MainLoop.Drain();
            return heard != null;
        }, TimeSpan.FromSeconds(20)));
        return request;
    }
}

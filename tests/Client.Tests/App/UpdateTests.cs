using System.Net;

namespace Ombrel.Client.Tests.App;

/// <summary>From a version on a server to files in place.</summary>
[Collection("window")]
public sealed class UpdateTests : IDisposable
{
    private readonly ContentServer _server = new();
    private readonly ManualResetEventSlim _end = new();

    private static string InPlace(string name) => BuildConfig.WritablePath + name;

    public void Dispose()
    {
        _end.Set();
        _server.Dispose();
    }

    [Fact]
    public void GameStartsWithWhatTheServerHas()
    {
        string content = Path.Combine(_server.Player, "work");
        Copy(AppPaths.Content, content);
        File.WriteAllText(Path.Combine(content, "Config/Revision.txt"), "4711");
        File.Copy(Path.Combine(content, "Battles/duel.json"), Path.Combine(content, "Battles/100%41 Duel.json"));
        _server.Publish(content, "1.0.1");
        Launcher.Start();
        Assert.True(ContentServer.Until(IsReady));
        Assert.Equal(4711, VersionData.Revision);
        Assert.Equal("1.0.1", HostLuaBridge.Facade == null ? null : VersionData.Current!.Version);
        int bundles = AssetsFactory.Manifest!.Assets.Count;
        Assert.Equal(bundles + 3, _server.Requests.Length);
        Assert.Equal(["100%41 Duel", "activity-boss"], LocalServer.Battles[..2]);
        LocalServer.Enter("100%41 Duel");

        // Nothing new: the version file alone.
        Start();
        Assert.Equal(["version.xml", "version.xml.sig"], _server.Requests);

        // A table and a script are new.
        File.WriteAllText(Path.Combine(content, "Config/Revision.txt"), "4712");
        File.AppendAllText(Path.Combine(content, "Lua/Main.bytes"), "\nprint('new script')\n");
        _server.Publish(content, "1.0.2");
        var printed = new List<string>();
        void Hear(LogLevel level, string text) => printed.Add(text);
        Log.Written += Hear;
        Start();
        Log.Written -= Hear;
        Assert.Equal(4712, VersionData.Revision);
        Assert.Contains("new script", printed);
        Assert.Equal(["assets/abc/abc.lib.ab", "assets/res/config/config.txt.ab"], _server.Requests.Where(name => name.EndsWith(".ab")).Order());
    }

    [Fact]
    public void PlayerIsAskedWhenNothingHelps()
    {
        Launcher.Start();
        Assert.True(ContentServer.Until(() => SceneObject.Find("/UI/MessageBox") is { ActiveInHierarchy: true }));
        Assert.Equal(8, _server.Requests.Length); // two servers, one try and three more
        Assert.Equal(VersionCheckerText.TipsIncomplete, SceneObject.Find("/UI/MessageBox/ContentText")!.GetComponent<Label>()!.Text);
    }

    [Fact]
    public void TheBarGoesBackOnlyForAnotherDownload()
    {
        Launcher.Start();
        Assert.True(ContentServer.Until(() => SceneObject.Find("/UI/UpdatePanel") != null));
        UpdatePanel panel = SceneObject.Find("/UI/UpdatePanel")!.GetComponent<UpdatePanel>()!;
        Label label = SceneObject.Find("/UI/UpdatePanel/Bottom/ProgressBar/Text")!.GetComponent<Label>()!;
        string[] shown = Array.ConvertAll<ulong, string>([60, 50, 0, 50], loaded =>
        {
            panel.UpdateProgress(loaded, 100);
            return label.Text;
        });
        Assert.Equal(["60%", "60%", "0%", "50%"], shown);
    }

    [Theory]
    [InlineData("the rest")]
    [InlineData("all")]
    [InlineData("the rest of what it has compressed")]
    public void InterruptedUpdateGoesOnAndOldVersionStaysWhole(string serverSends)
    {
        _server.Add("assets/a.ab", 1024, 'o');
        _server.Add("assets/b.ab", 2048, 'o');
        Assert.Equal((DownloadError.None, 3072ul, DownloadError.None), Update(_server.Publish("1.0.0")));

        _server.Add("assets/a.ab", 1024, 'n');
        _server.Add("assets/b.ab", 2048, 'n');
        _server.Add("assets/c.ab", 300_000, 'n');
        VersionData next = _server.Publish("1.0.1");
        string gathering = InPlace("Update/assets/");
        _server.Special = (name, context) => name == "assets/c.ab" && (context.Request.Headers["Range"] != null
            ? Refuse(context)
            : Break(context, 100_000, () => File.Exists(gathering + "a.ab") && File.Exists(gathering + "b.ab") && File.Exists(gathering + "c.ab.temp")));
        Assert.Equal((DownloadError.None, 303_072ul, DownloadError.Unknow), Update(next));
        Assert.Equal(new string('o', 1024), File.ReadAllText(InPlace("assets/a.ab")));
        Assert.False(File.Exists(InPlace("assets/c.ab")));

        _server.Special = (name, context) => name == "assets/c.ab" && serverSends switch
        {
            "all" => SendWhole(context),
            "the rest" => false,
            _ => context.Request.Headers["Range"] != null && context.Request.Headers["Accept-Encoding"]?.Contains("gzip") == true &&
                SendCompressedRest(context),
        };
        _server.Forget();
        Assert.Equal((DownloadError.None, 300_000ul, DownloadError.None), Update(next));
        Assert.Equal(["assets/c.ab"], _server.Requests);
        Assert.Equal("bytes=100000-", _server.Ranges[^1]); // only the rest
        Assert.Equal(new string('n', 1024), File.ReadAllText(InPlace("assets/a.ab")));
        Assert.Equal(new string('n', 300_000), File.ReadAllText(InPlace("assets/c.ab")));
        Assert.Equal((DownloadError.None, 0ul, DownloadError.None), Update(next));
        File.WriteAllText(InPlace("game.manifest"), "damaged m z 0");
        Assert.Equal((DownloadError.None, 303_072ul, DownloadError.None), Update(next)); // everything anew
    }

    [Fact]
    public void AServerThatCallsAWrongFileAPartOfItIsGivenUp()
    {
        _server.Add("assets/a.ab", 1000);
        VersionData version = _server.Publish("1.0.1");
        _server.Special = (name, context) =>
        {
            if (name != "assets/a.ab" || _server.Requests.Length > 50)
                return false;
            context.Response.StatusCode = 206;
            context.Response.OutputStream.Write(new byte[1000]);
            return true;
        };
        Assert.Equal((DownloadError.None, 1000ul, DownloadError.Incomplete), Update(version));
    }

    [Fact]
    public void WhatANewerVersionHasOtherwiseIsFetchedAnew()
    {
        _server.Add("assets/a.ab", 1000, 'o');
        _server.Add("assets/b.ab", 1000, 'o');
        _server.Special = (name, context) =>
            name == "assets/b.ab" && SpinWait.SpinUntil(() => File.Exists(InPlace("Update/assets/a.ab")), 10_000) && Refuse(context);
        Assert.NotEqual(DownloadError.None, Update(_server.Publish("1.0.1")).Download);
        _server.Special = null;
        _server.Add("assets/a.ab", 1000, 'n');
        _server.Add("assets/b.ab", 1000, 'n');
        Assert.Equal((DownloadError.None, 2000ul, DownloadError.None), Update(_server.Publish("1.0.2")));
        Assert.Equal(new string('n', 1000), File.ReadAllText(InPlace("assets/a.ab")));
    }

    [Theory]
    [InlineData("forged file", DownloadError.Incomplete)]
    [InlineData("forged manifest", DownloadError.Incomplete)]
    [InlineData("name that leads out", DownloadError.Incomplete)]
    [InlineData("missing file", DownloadError.Incomplete)]
    [InlineData("file that can't be written", DownloadError.ReadOnly)]
    [InlineData("full disk", DownloadError.DiskFull)]
    public void FailureIsToldAndLeavesNothingInPlace(string fault, DownloadError expected)
    {
        bool isOutside = fault == "name that leads out";
        _server.Add(isOutside ? "../outside.ab" : "assets/a.ab", 1000);
        VersionData version = _server.Publish("1.0.1");
        string gathering = InPlace("Update");
        if (fault == "forged file")
            File.WriteAllText(Path.Combine(_server.Folder, "assets/a.ab"), new string('y', 1000));
        else if (fault == "forged manifest")
            File.AppendAllText(Path.Combine(_server.Folder, "game.manifest"), "assets/b.ab 00 1 0\n");
        else if (fault == "missing file")
            File.Delete(Path.Combine(_server.Folder, "assets/a.ab"));
        else if (fault == "file that can't be written")
            Directory.CreateDirectory(gathering + "/assets/a.ab.temp");
        else if (fault == "full disk")
            File.CreateSymbolicLink(Write(gathering + "/assets/a.ab.temp", null), "/dev/full");

        (DownloadError check, ulong _, DownloadError download) = Update(version);
        Assert.Equal(expected, check == DownloadError.None ? download : check);
        Assert.True(!isOutside || check == expected, "it was asked for");
        Assert.False(File.Exists(InPlace("version.xml")));
        Assert.False(File.Exists(InPlace("assets/a.ab")));
        Assert.Empty(Directory.GetFiles(_server.Player, "outside*", SearchOption.AllDirectories));
    }

    [Fact]
    public void VersionFileCountsOnlyWithThePublishersSignature()
    {
        _server.Publish("1.0.1");
        string path = Path.Combine(_server.Folder, "version.xml");
        Assert.Equal("1.0.1", Ask()?.Version);
        File.WriteAllText(path, File.ReadAllText(path).Replace("1.0.1", "1.0.2"));
        Assert.Null(Ask());
    }

    [Fact]
    public void SilentServerAndAbortedDownloadAreLetGo()
    {
        _server.Add("slow", 10);
        _server.Special = (name, context) => name == "slow" && Stall(context);
        double now = 0;
        Clock.Source = () => now;
        var answers = new List<string?>();
        var request = WebRequestEx.Create(5);
        request.DownloadFileCompleted += (_, error) => answers.Add(error);
        string address = VersionOf("1.0.0").CDN + "slow", path = InPlace("slow");
        request.DownloadFileAsync(address, path);
        Assert.True(ContentServer.Until(() => request.BytesReceived == 4));
        now = 4.9;
        ContentServer.Until(() => false, 0);
        EngineLoop.Frame(1f / 60);
        Assert.Empty(answers);
        now = 5;
        EngineLoop.Frame(1f / 60);
        Assert.Equal([WebRequestEx.RequestTimeout], answers);

        request.DownloadFileAsync(address, path);
        Assert.True(ContentServer.Until(() => request.BytesReceived == 4));
        request.Abort();
        _server.Special = null;
        request.DownloadFileAsync(address, path);
        Assert.True(ContentServer.Until(() => !request.IsBusy));
        Assert.Equal([WebRequestEx.RequestTimeout, null], answers); // nobody heard of the aborted one
        Assert.Equal("xxxxxxxxxx", File.ReadAllText(path));
    }

    private static VersionData VersionOf(string number)
    {
        var version = new VersionData();
        version.ParseWithXml($"<data version=\"{number}\" />");
        return version;
    }

    private static (DownloadError Check, ulong Bytes, DownloadError Download) Update(VersionData remote)
    {
        var downloader = new Downloader(VersionOf("0.0.0"), remote, new Manifest());
        (DownloadError, ulong)? check = null;
        downloader.CheckSubVersion((error, bytes) => check = (error, bytes));
        Assert.True(ContentServer.Until(() => check != null));
        DownloadError? download = DownloadError.None;
        if (check is (DownloadError.None, > 0))
        {
            download = null;
            downloader.DownloadSubVersion(error => download = error, static (_, _) => { });
            Assert.True(ContentServer.Until(() => download != null));
        }
        downloader.Stop();
        return (check!.Value.Item1, check.Value.Item2, download!.Value);
    }

    private static VersionData? Ask()
    {
        VersionData? found = null;
        bool isDone = false;
        var downloader = new VersionDataDownloader(InPlace("version.xml.temp"), VersionOf("0.0.0"), (_, version) => (found, isDone) = (version, true));
        downloader.Start();
        Assert.True(ContentServer.Until(() => isDone));
        downloader.Stop();
        return found;
    }

    private static bool IsReady() => SceneObject.Find("/GameEntry")?.GetComponent<GameEntry>()?.IsReady == true;

    private static bool Break(HttpListenerContext context, int after, Func<bool> isTime)
    {
        context.Response.ContentLength64 = 300_000;
        context.Response.OutputStream.Write(System.Text.Encoding.ASCII.GetBytes(new string('n', after)));
        context.Response.OutputStream.Flush();
        SpinWait.SpinUntil(isTime, 10_000);
        Thread.Sleep(300); // what was sent arrives
        context.Response.Abort();
        return true;
    }

    private static bool SendWhole(HttpListenerContext context)
    {
        context.Response.OutputStream.Write(System.Text.Encoding.ASCII.GetBytes(new string('n', 300_000)));
        return true;
    }

    private static bool SendCompressedRest(HttpListenerContext context)
    {
        context.Response.StatusCode = 206;
        context.Response.Headers["Content-Encoding"] = "gzip";
        context.Response.OutputStream.Write(new byte[100]); // from the middle of the compressed file: nobody can unpack it
        return true;
    }

    private static bool Refuse(HttpListenerContext context)
    {
        context.Response.StatusCode = 503;
        return true;
    }

    private bool Stall(HttpListenerContext context)
    {
        context.Response.ContentLength64 = 10;
        context.Response.OutputStream.Write("xxxx"u8);
        context.Response.OutputStream.Flush();
        _end.Wait(20_000);
        return true;
    }

    private static string Write(string path, string? text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        if (text != null)
            File.WriteAllText(path, text);
        return path;
    }

    private static void Copy(string from, string to)
    {
        foreach (string file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            string target = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
    }

    private void Start()
    {
        _server.Forget();
        Restart.BackToLauncherScene();
        Assert.True(ContentServer.Until(() => !IsReady()));
        Assert.True(ContentServer.Until(IsReady));
    }
}

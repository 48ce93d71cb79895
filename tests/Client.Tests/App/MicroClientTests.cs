using Common.Bootstrap;

namespace Ombrel.Client.Tests.App;

/// <summary>Bundles that come while the game runs.</summary>
[Collection("window")]
public sealed class MicroClientTests : IDisposable
{
    private readonly ContentServer _server = new();
    private readonly List<string?> _answers = [];
    private readonly ManualResetEventSlim _gate = new(initialState: true);
    private readonly Manifest _manifest = new();
    private readonly VersionData _version;

    public MicroClientTests()
    {
        string content = Directory.CreateDirectory(Path.Combine(_server.Player, "work")).FullName;
        foreach (string name in (string[])["one", "two", "four", "five", "six"])
            File.WriteAllText(Path.Combine(content, name + ".txt"), name);
        File.WriteAllText(Path.Combine(content, "box.prefab"), """{ "name": "Box", "extra": "six.txt" }""");
        Directory.CreateDirectory(Path.Combine(content, "Config"));
        File.WriteAllText(Path.Combine(content, "Config/Misc.txt"), "");
        Directory.CreateDirectory(Path.Combine(content, "Lua"));
        File.WriteAllText(Path.Combine(content, "Lua/Main.bytes"), "");
        _server.Publish(content, "1.0.1");
        string lines = File.ReadAllText(Path.Combine(_server.Folder, "game.manifest"));
        foreach ((string name, int priority) in (ReadOnlySpan<(string, int)>)[("two", 2), ("four", 4), ("five", 5), ("six", 6)])
            lines = string.Join('\n', lines.Split('\n').Select(line => line.StartsWith($"assets/res/{name}.txt") ? line[..^1] + priority : line));
        _manifest.ParseWithString(lines);
        _version = new();
        _version.ParseWithFilePath(Path.Combine(_server.Folder, "version.xml"));
        VersionData.Current = _version;
        AssetsFactory.Manifest = _manifest;
        BuildConfig.ParseBuildConfig(new GlobalConfig { microClient = true });
        bool? isFailed = null;
        AssetsFactory.Instance.LoadDefaultAssetsAsync(failed => isFailed = failed);
        Assert.True(ContentServer.Until(() => isFailed != null));
        Assert.False(isFailed);
        _server.Forget();
        _server.Special = (_, _) =>
        {
            _gate.Wait(5000);
            return false;
        };
    }

    private static MicroClient Client => MicroClient.Instance;

    private IEnumerable<string> Fetched => _server.Requests.Select(static name => Path.GetFileName(name).Replace(".txt.ab", ""));

    public void Dispose()
    {
        _gate.Set();
        MicroClient.Destroy();
        BuildConfig.ParseBuildConfig(new GlobalConfig());
        _server.Dispose();
    }

    [Fact]
    public void FilesComeOneByOneByPriorityAndOnlyOnce()
    {
        _gate.Reset();
        Assert.True(Client.Init(_version, _manifest));
        Assert.True(Client.Start());
        Assert.False(Client.Start());
        Assert.True(ContentServer.Until(() => _server.Requests.Length == 1));
        Client.Pause = true;
        _gate.Set();
        Assert.True(ContentServer.Until(() => Client.BytesLoaded > 0)); // the one on its way still came
        ContentServer.Until(static () => false, 1);
        Assert.Single(_server.Requests);
        MicroClient.Destroy(); // the program ends
        List<string> told = [];
        void Hear(LogLevel level, string text)
        {
            if (text.StartsWith("Micro"))
                told.Add(text);
        }
        Log.Written += Hear;
        Assert.True(Client.Init(_version, _manifest));
        Client.Start();
        Assert.True(ContentServer.Until(() => !Client.Enabled));
        Log.Written -= Hear;
        Assert.Equal(["MicroClient:download progress:25", "MicroClient:download progress:50", "MicroClient:download progress:75"], told[1..4]);
        Assert.StartsWith("Micro Client: Download assets done, cost time:0H 0M ", told[4]);
        Assert.Equal(["two", "four", "five", "six"], Fetched);
        Assert.Equal(1, _server.MostAtOnce);
        Assert.Equal(Client.BytesTotal, Client.BytesLoaded);
        MicroClient.Destroy();
        Assert.False(Client.Init(_version, _manifest));
        Assert.Equal(0ul, Client.BytesTotal); // nothing to show a bar for
    }

    [Fact]
    public void WhatSomebodyWaitsForGoesFirst()
    {
        _gate.Reset();
        Client.Init(_version, _manifest);
        Client.Start();
        Assert.True(ContentServer.Until(() => _server.Requests.Length == 1)); // "two" is on its way
        Client.DownloadAsync("Assets/Res/box.prefab", false, Answer); // came with the program, but needs "six"
        Client.DownloadAsync("Assets/Res/five.txt", false, Answer);
        Client.DownloadAsync("Assets/Res/four.txt", false, Answer);
        Client.DownloadAsync("Assets/Res/four.txt", false, Answer);
        Client.DownloadAsync("Assets/Res/five.txt", false, Cancelled);
        Client.CancelLoad("Assets/Res/five.txt", Cancelled);
        Client.DownloadAsync("Assets/Res/nothing.txt", false, Answer);
        AssetsFactory.Instance.LoadAssetAsync("Assets/Res/two.txt", Answer); // shares the download
        Assert.Equal([null], _answers);
        Assert.True(ContentServer.Until(() => _server.Requests.Length == 2));
        _gate.Set();
        Assert.True(ContentServer.Until(() => !Client.Enabled && _answers.Count == 6));
        Assert.Equal(["two", "six", "four", "five"], Fetched.Where(static name => name != "box.prefab.ab"));
        Assert.Equal([null, "five", "four", "four", "template", "two"], _answers.Order());
        Assert.Equal(2, _server.MostAtOnce);
    }

    [Fact]
    public void BrokenFileIsGivenUpForWhoWaitsButNotForever()
    {
        string path = Path.Combine(_server.Folder, "assets/res/five.txt.ab"), good = path + ".good";
        File.Copy(path, good);
        File.WriteAllText(path, "something else");
        Client.Init(_version, _manifest);
        Client.Start();
        Client.DownloadAsync("Assets/Res/five.txt", false, Answer);
        Assert.True(ContentServer.Until(() => _answers.Count == 1));
        Assert.Null(_answers[0]);
        Assert.Equal(6, Fetched.Count(static name => name == "five"));
        Assert.False(File.Exists(BuildConfig.WritablePath + "assets/res/five.txt.ab"));
        File.Move(good, path, overwrite: true);
        Assert.True(ContentServer.Until(() => !Client.Enabled));
    }

    private void Answer(object? asset) => _answers.Add(asset is Ombrel.Engine.ObjectTemplate ? "template" : (string?)asset);

    private void Cancelled(object? asset) => _answers.Add("answered although cancelled");
}

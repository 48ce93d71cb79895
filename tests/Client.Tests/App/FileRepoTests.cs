using System.Text;
using RemoteFileRepo.Runtime;

using Manifest = RemoteFileRepo.Runtime.Manifest;

namespace Ombrel.Client.Tests.App;

/// <summary>A folder that follows a published set of files.</summary>
[Collection("window")]
public sealed class FileRepoTests : IDisposable
{
    private readonly ContentServer _server = new();
    private readonly SynchronizationContext? _context = SynchronizationContext.Current;
    private readonly FileRepo _repo;

    public FileRepoTests()
    {
        MainLoop.Install();
        _repo = new(Common.Bootstrap.GlobalConfig.RemoteCatalogUrl + "/Set", "Set");
    }

    public void Dispose()
    {
        SynchronizationContext.SetSynchronizationContext(_context);
        _server.Dispose();
    }

    [Fact]
    public void FolderFollowsTheServer()
    {
        Assert.Null(End(_repo.FetchRemoteManifest())); // no set there
        Publish("1", Enumerable.Range(0, 13).Select(static i => ($"a/{i}.txt", $"file {i}")));
        _server.Forget();
        // However fast a file is sent, its answer waits for the next request.
        _server.Special = (name, _) => name.StartsWith("Set/a/", StringComparison.Ordinal)
            && !SpinWait.SpinUntil(() => _server.Requests.Count(static asked => asked.StartsWith("Set/a/", StringComparison.Ordinal)) > 1, 10_000);
        FetchRemoteManifestResult found = Update()!;
        Assert.Equal((13, "1"), (found.IndexNeedToDownload.Count, _repo.LocalManifest.Version));
        Assert.True(_server.MostAtOnce is > 1 and <= 6);
        Assert.Equal("file 12", File.ReadAllText(_repo.GetPath("a/12.txt")));

        File.WriteAllText(_repo.GetPath("a/3.txt"), "FILE 3"); // as long as the right one
        Assert.Equal([3], Update()!.IndexNeedToDownload);
        Assert.Equal("file 3", File.ReadAllText(_repo.GetPath("a/3.txt")));
        Assert.Empty(Update()!.IndexNeedToDownload);

        Publish("2", [("a/3.txt", "file III")]);
        Assert.Throws<IOException>(() => Update(static () => throw new IOException("can't be unpacked")));
        Assert.Equal([0], Update()!.IndexNeedToDownload);
    }

    [Fact]
    public void ProgressIsToldWhileALongFileArrives()
    {
        Publish("1", [("a.txt", new string('a', 300_000))]);
        _repo.Init();
        FetchRemoteManifestResult found = End(_repo.FetchRemoteManifest())!;
        using var goOn = new ManualResetEventSlim();
        _server.Special = (_, context) =>
        {
            byte[] half = System.Text.Encoding.ASCII.GetBytes(new string('a', 150_000));
            context.Response.ContentLength64 = 300_000;
            context.Response.OutputStream.Write(half);
            context.Response.OutputStream.Flush();
            goOn.Wait(4000);
            context.Response.OutputStream.Write(half);
            return true;
        };
        var told = new List<float>();
        Task switching = _repo.SwitchTo(found.Manifest, found.IndexNeedToDownload, told.Add);
        Assert.True(ContentServer.Until(() => told.Contains(0.5f), 3));
        goOn.Set();
        Assert.True(ContentServer.Until(() => switching.IsCompletedSuccessfully));
        Assert.Equal(told.Distinct().Order(), told);
        Assert.Equal(1f, told[^1]);
    }

    [Fact]
    public void WrongFilesAndNamesChangeNothing()
    {
        Publish("1", [("a.txt", "old")]);
        Update();
        Publish("2", [("a.txt", "new"), ("b.txt", "new")]);
        File.WriteAllText(Path.Combine(_server.Folder, "Set/b.txt"), "bad");
        Assert.Throws<IOException>(() => Update());
        Assert.Equal(("old", "1"), (File.ReadAllText(_repo.GetPath("a.txt")), _repo.LocalManifest.Version));
        Publish("3", [("../outside.txt", "new")]);
        Assert.Throws<InvalidDataException>(() => Update());
        File.AppendAllText(Path.Combine(_server.Folder, "Set/manifest.json"), " ");
        Assert.Throws<InvalidDataException>(() => Update()); // not as it was signed
        Assert.Empty(Directory.GetFiles(_server.Player, "outside*", SearchOption.AllDirectories));
    }

    private static T End<T>(Task<T> task)
    {
        Assert.True(ContentServer.Until(() => task.IsCompleted));
        return task.GetAwaiter().GetResult();
    }

    private FetchRemoteManifestResult? Update(Action? use = null)
    {
        _repo.Init();
        return End(Switch());

        async Task<FetchRemoteManifestResult?> Switch()
        {
            FetchRemoteManifestResult? found = await _repo.FetchRemoteManifest();
            await _repo.SwitchTo(found!.Manifest, found.IndexNeedToDownload, use: use);
            return found;
        }
    }

    private void Publish(string version, IEnumerable<(string Name, string Text)> files)
    {
        string folder = Path.Combine(_server.Folder, "Set");
        var paths = new List<string>();
        foreach ((string name, string text) in files)
        {
            string path = Path.GetFullPath(Path.Combine(folder, name));
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
            paths.Add(path);
        }
        byte[] manifest = Encoding.UTF8.GetBytes(Json.Write(Manifest.BuildLocal(version, folder, paths)));
        File.WriteAllBytes(Path.Combine(folder, "manifest.json"), manifest);
        File.WriteAllBytes(Path.Combine(folder, "manifest.json.sig"), _server.Sign(manifest));
    }
}

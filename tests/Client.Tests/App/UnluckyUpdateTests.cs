using System.Net;

namespace Ombrel.Client.Tests.App;

/// <summary>Whatever comes between, an update ends in a game that works with the newest version, and nothing old is left.</summary>
[Collection("window")]
public sealed class UnluckyUpdateTests : IDisposable
{
    private const string Tables = "assets/res/config/config.txt.ab";

    private readonly ContentServer _server = new();
    private readonly string _content;
    private int _revision = 100;

    public UnluckyUpdateTests()
    {
        _content = Path.Combine(_server.Player, "work");
        foreach (string file in Directory.GetFiles(AppPaths.Content, "*", SearchOption.AllDirectories))
        {
            string name = Path.GetRelativePath(AppPaths.Content, file);
            if (name.StartsWith("Character") || name.StartsWith("Sound"))
                continue;
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_content, name))!);
            File.Copy(file, Path.Combine(_content, name));
        }
        File.WriteAllText(Path.Combine(_content, "old.txt"), "only the first version has it");
        Publish();
        Play();
        File.Delete(Path.Combine(_content, "old.txt"));
        File.WriteAllText(Path.Combine(_content, "new.txt"), "only later ones have it");
        Publish();
        _server.Forget();
    }

    private static bool IsReady => SceneObject.Find("/GameEntry")?.GetComponent<GameEntry>()?.IsReady == true;

    private static MessageBox? Question =>
        SceneObject.Find("/UI/MessageBox") is { ActiveInHierarchy: true } box ? box.GetComponent<MessageBox>() : null;

    private static string InPlace(string name) => BuildConfig.WritablePath + name;

    public void Dispose() => _server.Dispose();

    private void Publish()
    {
        File.WriteAllText(Path.Combine(_content, "Config/Revision.txt"), $"{++_revision}");
        _server.Publish(_content, $"1.0.{_revision}");
    }

    /// <summary>The program starts, as if its last run had been killed.</summary>
    private static void Play()
    {
        Stop();
        Launcher.Start();
        Assert.True(ContentServer.Until(static () => IsReady || Question != null));
    }

    private static void Stop()
    {
        SceneManager.Reset();
        AssetsFactory.Manifest = null;
        Content.Clear();
    }

    [Theory]
    [InlineData(Manifest.FileName)]
    [InlineData(Tables)]
    public void ANewerVersionIsPublishedMeanwhile(string during)
    {
        bool isPublished = false;
        _server.Special = (name, _) =>
        {
            lock (_server)
            {
                if (name == during && !isPublished)
                {
                    isPublished = true;
                    Publish();
                }
            }
            return false;
        };
        Play();
        Works();
    }

    [Fact]
    public void TheConnectionIsLostUntilThePlayerTriesAgain()
    {
        int answered = 0;
        _server.Special = (_, context) => Interlocked.Increment(ref answered) > 3 && HangUp(context);
        Play();
        Assert.Equal(VersionCheckerText.TipsFail, SceneObject.Find("/UI/MessageBox/ContentText")!.GetComponent<Label>()!.Text);
        // He who tries again without luck hears it as soon as the first time.
        double start = Clock.Time;
        Question!.OnConfirm();
        Assert.True(ContentServer.Until(static () => Question != null));
        Assert.InRange(Clock.Time - start, 3, 8);
        _server.Special = null;
        Question!.OnConfirm();
        Works();
    }

    [Fact]
    public void TheDiskIsFullUntilThePlayerMakesRoom()
    {
        string part = InPlace("Update/" + Tables + ".temp");
        Directory.CreateDirectory(Path.GetDirectoryName(part)!);
        File.CreateSymbolicLink(part, "/dev/full");
        Play();
        Assert.Equal(VersionCheckerText.DiskFull, SceneObject.Find("/UI/MessageBox/ContentText")!.GetComponent<Label>()!.Text);
        File.Delete(part);
        Question!.OnConfirm();
        Works();
    }

    [Fact]
    public void TheProgramEndsWhileFilesArrive()
    {
        using var gate = new ManualResetEventSlim();
        _server.Special = (name, _) =>
        {
            if (name == Tables)
                gate.Wait(10_000);
            return false;
        };
        Stop();
        Launcher.Start();
        Assert.True(ContentServer.Until(() => File.Exists(InPlace("Update/assets/res/new.txt.ab"))));
        Stop();
        gate.Set();
        _server.Special = null;
        _server.Forget();
        Play();
        Works();
        Assert.DoesNotContain("assets/res/new.txt.ab", _server.Requests);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheProgramEndsWhileFilesTakeTheirPlaces(bool isListDamaged)
    {
        Play();
        foreach (string name in (string[])["version.xml", Tables])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(InPlace("Complete/" + name))!);
            File.Move(InPlace(name), InPlace("Complete/" + name));
        }
        if (isListDamaged)
            File.WriteAllText(InPlace(Manifest.FileName), "half a line x");
        Play();
        Works();
    }

    private void Works()
    {
        Assert.True(ContentServer.Until(static () => IsReady));
        Assert.Equal((_revision, $"1.0.{_revision}"), (VersionData.Revision, VersionData.Current!.Version));
        Assert.True(File.Exists(InPlace("assets/res/new.txt.ab")));
        Assert.False(File.Exists(InPlace("assets/res/old.txt.ab")));
        Assert.False(Directory.Exists(InPlace("Update")) || Directory.Exists(InPlace("Complete")));
    }

    private static bool HangUp(HttpListenerContext context)
    {
        context.Response.Abort();
        return true;
    }
}

using System.Globalization;
using System.Runtime.InteropServices;
using Assets.Scripts.Platform;

namespace Ombrel.Client.Tests.App;

/// <summary>What an update changes besides the content: native libraries, and the program itself.</summary>
[Collection("window")]
public sealed class ProgramUpdateTests : IDisposable
{
    private readonly ContentServer _server = new();
    private readonly SynchronizationContext? _context = SynchronizationContext.Current;
    private readonly PlatformBase _usual = CrossPlatformAPI.platformPlugins;
    private readonly Desktop _desktop = new();

    public ProgramUpdateTests()
    {
        MainLoop.Install();
        CrossPlatformAPI.platformPlugins = _desktop;
    }

    private static string? Question =>
        SceneObject.Find("/UI/MessageBox") is { ActiveInHierarchy: true } ? SceneObject.Find("/UI/MessageBox/ContentText")!.GetComponent<Label>()!.Text : null;

    private static string Patched => Path.Combine(ApkPatcher.PatchRoot, NativeLibraries.FileOf("patched"));

    public void Dispose()
    {
        SynchronizationContext.SetSynchronizationContext(_context);
        CrossPlatformAPI.platformPlugins = _usual;
        Environment.SetEnvironmentVariable("OMBREL_PATCHFAILED", null);
        _server.Dispose();
    }

    [Fact]
    public void NewLibrariesAreUsedFromTheNextStartOn()
    {
        _server.Publish("1.0.1");
        PublishLibrary(BuildConfig.ProgramVersion);
        Launcher.Start();
        Assert.True(ContentServer.Until(() => Question != null));
        Assert.Equal(VersionCheckerText.NeedRestart, Question);
        Answer("NoBtn");
        Assert.Equal(["restart"], _desktop.Calls);
        NativeLibraries.TakeFrom(ApkPatcher.PatchRoot, "Ombrel.Client.Tests");
        Assert.Equal(504, LuaVersion(0));

        // Damaged on the disk: it goes, and is fetched anew.
        File.AppendAllText(Patched, "x");
        DesktopBootstrap.Start();
        Assert.False(File.Exists(Patched));
        Assert.True(Load());
        Assert.False(Load());
        Assert.True(File.Exists(Patched));

        // The program has ended once before the game came: it may have been killed.
        string trial = Path.Combine(AppPaths.Persistent, "libraries.json.trial");
        File.WriteAllText(trial, "1");
        DesktopBootstrap.Start();
        DesktopBootstrap.Start(); // a second one, while the first has not shown the game yet
        Assert.True(File.Exists(Patched));
        DesktopBootstrap.Accept();
        Assert.Equal("", File.ReadAllText(trial));

        // It has ended twice in a row.
        File.WriteAllText(trial, "12");
        DesktopBootstrap.Start();
        Assert.False(File.Exists(Patched));
        Assert.False(Load()); // it would end the program again
        PublishLibrary("99.0.0", "mended");
        Assert.True(Load());

        PublishLibrary("0.9.0", "older than the program");
        Assert.False(Load());
    }

    [Theory]
    [InlineData("buildData/patch/lib_{0}.so.zip")]
    [InlineData("manifest.json")]
    public void ForgedLibrariesAreRefusedAndTheGameStartsWithItsOwn(string forged)
    {
        string content = Path.Combine(_server.Player, "content");
        Directory.CreateDirectory(content);
        _server.Publish("0.0.0");
        PublishLibrary(BuildConfig.ProgramVersion);
        string path = Path.Combine(_server.Folder, "Patch/libraries", string.Format(forged, Device.Kind));
        byte[] file = File.ReadAllBytes(path);
        file[^2] ^= 1;
        File.WriteAllBytes(path, file);
        Launcher.Start();
        if (forged != "manifest.json")
        {
            Assert.True(ContentServer.Until(() => Question != null));
            Assert.DoesNotContain("version.xml", _server.Requests);
            Launcher.Start(); // as the player is told
        }
        Assert.True(ContentServer.Until(() => _server.Requests.Contains("version.xml")));
        Assert.False(Directory.Exists(ApkPatcher.PatchRoot));
        Assert.Null(Environment.GetEnvironmentVariable("OMBREL_PATCHFAILED")); // the start after this one tries again
    }

    [Fact]
    public void NewProgramIsFetchedCheckedAndShown()
    {
        string package = PublishProgram("1.0.1", 3 << 20);
        File.WriteAllText(package, new string('f', 3 << 20)); // forged

        Launcher.Start();
        Assert.True(ContentServer.Until(() => Question != null));
        Assert.Equal(string.Format(CultureInfo.InvariantCulture, VersionCheckerText.TipsMainVersion, 3f), Question);
        _desktop.FreeSpace = 0; // as when most of the file has arrived
        Answer("YesBtn");
        Assert.True(ContentServer.Until(() => Question != null));
        Assert.Equal(VersionCheckerText.TipsIncomplete, Question);
        Assert.Empty(_desktop.Calls);

        File.WriteAllText(package, new string('p', 3 << 20));
        Answer("YesBtn");
        Assert.True(ContentServer.Until(() => Question != null));
        string fetched = _desktop.Calls.Single()["install ".Length..];
        Assert.Equal(string.Format(CultureInfo.InvariantCulture, VersionCheckerText.TipsUnpack, fetched), Question);
        Assert.Equal(File.ReadAllText(package), File.ReadAllText(fetched));

        // At the next start it is there already.
        _desktop.FreeSpace = long.MaxValue;
        _server.Forget();
        Launcher.Start();
        Assert.True(ContentServer.Until(() => _desktop.Calls.Count == 2));
        Assert.Equal(["version.xml", "version.xml.sig"], _server.Requests);
    }

    [Fact]
    public void LargerProgramThatCameMeanwhileNeedsRoomToo()
    {
        File.WriteAllText(PublishProgram("1.0.1", 3 << 20), "forged");
        Launcher.Start();
        Assert.True(ContentServer.Until(() => Question != null));
        _desktop.FreeSpace = 0;
        Answer("YesBtn");
        Assert.True(ContentServer.Until(() => Question == VersionCheckerText.TipsIncomplete));
        PublishProgram("1.0.2", 4 << 20);
        Answer("YesBtn");
        Assert.True(ContentServer.Until(() => Question != null));
        Assert.Equal(string.Format(CultureInfo.InvariantCulture, VersionCheckerText.DiskFullWithSize, 6f), Question);
    }

    [DllImport("patched", EntryPoint = "lua_version")]
    private static extern double LuaVersion(nint state);

    private static bool Load()
    {
        Task<bool> loading = EntryLoader.LoadEntry(static (_, _) => { }, static () => Assert.Fail("the patch failed"));
        Assert.True(ContentServer.Until(() => loading.IsCompleted));
        return loading.Result;
    }

    private static void Answer(string button) => SceneObject.Find("/UI/MessageBox/" + button)!.GetComponent<Button>()!.Clicked!();

    /// <summary>One that the new content needs. The answer is its file.</summary>
    private string PublishProgram(string version, int size)
    {
        string package = Path.Combine(_server.Folder, FullDownloader.NameFor(Device.Kind)), list = Path.Combine(_server.Folder, "version.xml");
        Directory.CreateDirectory(_server.Folder);
        File.WriteAllText(package, new string('p', size));
        _server.Publish(version);
        File.WriteAllText(list, File.ReadAllText(list).Replace($"compatibleVersion=\"{BuildConfig.BuildVersion}\"", "compatibleVersion=\"99000000\""));
        File.WriteAllBytes(list + ".sig", _server.Sign(File.ReadAllBytes(list)));
        return package;
    }

    /// <summary>The scripts' library under another name, for this machine and for another.</summary>
    private void PublishLibrary(string version, string note = "")
    {
        string libraries = Path.Combine(_server.Player, "libraries");
        string own = Directory.GetFiles(AppContext.BaseDirectory, NativeLibraries.FileOf("lua54"), SearchOption.AllDirectories)
            .First(file => file.Contains(Device.Kind) || !file.Contains("runtimes") || OperatingSystem.IsMacOS());
        Directory.CreateDirectory(Path.Combine(libraries, Device.Kind));
        Directory.CreateDirectory(Path.Combine(libraries, "other-machine"));
        File.Copy(own, Path.Combine(libraries, Device.Kind, NativeLibraries.FileOf("patched")), overwrite: true);
        File.WriteAllText(Path.Combine(libraries, Device.Kind, "note.txt"), note);
        File.WriteAllText(Path.Combine(libraries, "other-machine", "x"), "x");
        _server.PublishLibraries(libraries, version);
    }

    private sealed class Desktop : PlatformBase
    {
        public readonly List<string> Calls = [];

        public long FreeSpace { get; set; } = long.MaxValue;

        public override long GetFreeSpace() => FreeSpace;

        public override void RestartApp() => Calls.Add("restart");

        public override void InstallApp(string path) => Calls.Add("install " + path);
    }
}

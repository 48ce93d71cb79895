using System.IO.Compression;
using System.Security.Cryptography;
using Content = Ombrel.Engine.Content;

namespace Ombrel.Client.Tests.Scripting;

/// <summary>Starts that fail, and scripts that come by download.</summary>
[Collection("window")]
public sealed class ScriptLaunchTests : IDisposable
{
    private const string Tables = "LuaHostBridge = {} HostToLua = {OnCreate = function() print('created') end}";

    private readonly string _root = Directory.CreateTempSubdirectory("scripts").FullName;
    private readonly string _content = Content.Root;
    private readonly List<string> _log = [];
    private readonly List<bool> _answers = [];

    public ScriptLaunchTests()
    {
        AppPaths.Redirect(_root);
        Content.Root = Path.Combine(_root, "content");
        _ = new Ombrel.Kernal.GameFacade();
        Clock.Reset();
        Log.Written += Hear;
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        LuaEngine.Destroy();
        HostLuaBridge.Functions = null;
        HostLuaBridge.Facade!.Dispose();
        AssetsFactory.Manifest = null;
        Content.Root = _content;
        AppPaths.Redirect(null);
        Directory.Delete(_root, recursive: true);
    }

    [Theory]
    [InlineData(null, "module 'Assets.Lua.Main' not found")]
    [InlineData("this is no script", "syntax error")]
    [InlineData("error('on purpose')", "on purpose")]
    [InlineData(Tables, "no function Main")]
    [InlineData("function Main(world) error('in ' .. world) end", "in world-3")]
    public void FailedStartIsReportedAndMayBeRepeated(string? script, string reason)
    {
        GameGlobalSetting.SwitchServerWorldId = "world-3";
        if (script != null)
            Write(script);
        Launch();
        Assert.Equal([true], _answers);
        Assert.Contains(_log, line => line.StartsWith("Error The scripts don't start: ") && line.Contains(reason));
        Assert.Null(LuaEngine.Instance.LuaEnv);

        Write("function Main(world) print(world) end " + Tables);
        Launch();
        Assert.Equal([true, false], _answers);
        Assert.Equal(["Info world-3", "Info created"], _log[^2..]); // the wish for a world has outlived the failure
        Assert.Equal("", GameGlobalSetting.SwitchServerWorldId);
    }

    /// <summary>They may load much first, or ask a server.</summary>
    [Fact]
    public void ScriptsMayTakeTheirTime()
    {
        Write("LuaHostBridge = {} function Main() end");
        Launch();
        Assert.Empty(_answers);
        Assert.Single(_log, static line => line.Contains("have not published"));
        LuaEngine.Instance.LuaEnv!.Run(Tables, "late");
        EngineLoop.Frame(0.1f);
        Assert.Equal([false], _answers);
    }

    [Fact]
    public void CallsOutsideOfTheRuntimesLifeAreLogged()
    {
        Write("function Main() end " + Tables + " function LuaHostBridge.GetHeadIco(clan) return 'head ' .. clan end");
        Launch();
        Assert.Equal("head 7", HostLuaBridge.GetHeadIco(7));
        Assert.Equal("", HostLuaBridge.GetTextFromLua(1));
        Assert.Equal("Error LuaHostBridge.lua中找不到：GetTextFromLua", _log[^1]);
        int lines = _log.Count;
        Assert.Equal("", HostLuaBridge.GetTextFromLua(1)); // missed once only
        Assert.Equal(lines, _log.Count);

        LuaEngine.Destroy();
        HostLuaBridge.GameOver(false);
        Assert.Equal("Error Call lua function after LuaEnv was disposed, function name : GameOver", _log[^1]);
    }

    [Fact]
    public void FunctionThatWasAskedForTooEarlyIsFoundLater()
    {
        using var lua = new LuaRuntime();
        var table = new ScriptTable(lua);
        Assert.Equal("", table.CallForText("GetHeadIco", 1));
        Assert.Equal("Error Call lua function too early, function name : GetHeadIco", _log[^1]);
        lua.Run("LuaHostBridge = {GetHeadIco = function(clan) return 'head' end}", "=test");
        Assert.Equal("head", table.CallForText("GetHeadIco", 1));
    }

    [Theory]
    [InlineData("right", false)]
    [InlineData("wrong", true)]
    [InlineData("", true)] // the manifest doesn't know the file
    public void DownloadedScriptsRunOnlyAsTheManifestKnowsThem(string hash, bool isFailed)
    {
        string bundle = BuildConfig.WritablePath + "assets/abc/abc.lib.ab";
        Directory.CreateDirectory(Path.GetDirectoryName(bundle)!);
        using (ZipArchive archive = ZipFile.Open(bundle, ZipArchiveMode.Create))
        using (var writer = new StreamWriter(archive.CreateEntry("assets/lua/main.bytes").Open()))
            writer.Write("function Main() print('downloaded') end " + Tables);
        string md5 = hash == "right" ? Convert.ToHexStringLower(MD5.HashData(File.ReadAllBytes(bundle))) : new string('0', 32);
        var manifest = new Manifest();
        manifest.ParseWithString(hash != "" ? $"assets/abc/abc.lib.ab {md5} 100 1\n" : "");
        AssetsFactory.Manifest = manifest;
        Launch();
        Assert.Equal([isFailed], _answers);
        Assert.Equal(!isFailed, _log.Contains("Info downloaded"));
    }

    private void Write(string script)
    {
        Directory.CreateDirectory(Path.Combine(Content.Root, "Lua"));
        File.WriteAllText(Path.Combine(Content.Root, "Lua/Main.bytes"), script);
    }

    private void Launch()
    {
        int answers = _answers.Count;
        LuaEngine.Instance.Launch(_answers.Add);
        for (int i = 0; i < 200 && _answers.Count == answers; i++)
            EngineLoop.Frame(0.1f);
    }

    private void Hear(LogLevel level, string text) => _log.Add($"{level} {text}");
}

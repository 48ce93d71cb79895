using System.Text.RegularExpressions;

namespace Ombrel.Client.Tests.Scripting;

/// <summary>What docs/menus.md tells script writers: its examples make up a small game.</summary>
[Collection("window")]
public sealed partial class MenusPageTests : IDisposable
{
    private const string Script = "Lua/Game.bytes", Template = "UI/Menus/Choice.prefab";

    private static readonly string Page = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "menus.md"));

    private readonly string _contentBefore = Content.Root;
    private readonly string _folder = Directory.CreateTempSubdirectory("ombrel").FullName;
    private readonly List<string> _log = [], _errors = [];

    public MenusPageTests()
    {
        SceneManager.Reset();
        Clock.Reset();
        Log.Written += Hear;
        Content.Root = _folder;
        foreach (string file in Directory.GetFiles(_contentBefore, "*", SearchOption.AllDirectories))
            Write(Path.GetRelativePath(_contentBefore, file), File.ReadAllBytes(file));
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        SceneManager.Reset();
        LuaEngine.Destroy();
        HostLuaBridge.Functions = null;
        Content.Clear();
        Content.Root = _contentBefore;
        Clock.Reset();
        Directory.Delete(_folder, recursive: true);
    }

    [GeneratedRegex(@"^```\w+\n(?:(?://|--) content/(?<file>\S+)\n)?(?<text>.*?)^```", RegexOptions.Singleline | RegexOptions.Multiline)]
    private static partial Regex Example { get; }

    [GeneratedRegex(@"^\| `(?<class>Ui\w+)` \| (?<members>.*) \|$", RegexOptions.Multiline)]
    private static partial Regex Widget { get; }

    [GeneratedRegex(@"`(?<name>\w{3,})")]
    private static partial Regex Member { get; }

    [Fact]
    public void ItsExamplesWorkTogether()
    {
        string game = "";
        foreach (Match example in Example.Matches(Page))
        {
            if (example.Groups["file"].Success)
                Write(example.Groups["file"].Value, example.Groups["text"].Value);
            else
                game += example.Groups["text"].Value;
        }
        Write(Script, game);

        Launcher.Start();
        FramesUntil(() => Question is { Text: "Whom do you send?", FontSize: 44 });
        FramesUntil(() => _log.Exists(line => line.StartsWith("result: ", StringComparison.Ordinal)));
        Assert.Contains("a copy of UIRedDot", _log);
        Click(Find("Answers")!.GetComponent<UiScrollView>()!.GetListCell(1)!.Get("Text")!);
        Assert.Contains("Brenna", _log);

        Write(Script, game.Replace("Whom do you send?", "Who else?"));
        Write(Template, File.ReadAllText(Path.Combine(_folder, Template)).Replace("\"fontSize\": 44", "\"fontSize\": 50"));
        Platform.Input.FeedKey(Key.F5, true);
        Frames(2);
        Platform.Input.FeedKey(Key.F5, false);
        FramesUntil(() => Question is { Text: "Who else?", FontSize: 50 });
        Click(Find("Close/Text")!.SceneObject);
        FramesUntil(() => Question == null);
        Assert.Empty(_errors);
    }

    [Fact]
    public void ItsWidgetsHaveTheirMembers()
    {
        MatchCollection widgets = Widget.Matches(Page);
        Assert.True(widgets.Count > 8);
        Assert.Empty(
            from widget in widgets
            let type = ComponentTypeLookup.FindType(widget.Groups["class"].Value)!
            from member in Member.Matches(widget.Groups["members"].Value)
            let name = member.Groups["name"].Value
            where type.GetMember(name).Length == 0 && type.GetMember($"SetLua{name}Listener").Length == 0
            select $"{type.Name}.{name}");
    }

    private static UiText? Question => Find("Question")?.GetComponent<UiText>() is { SceneObject.ActiveInHierarchy: true } question ? question : null;

    private static Transform? Find(string path) => SceneObject.Find("/UIFramework/UI/Root/Middle")?.Transform.Find("Choice/Box/" + path);

    private static void Click(SceneObject target)
    {
        Frames(10); // it opens with a movement
        var camera = SceneObject.Find("/UICamera")!.GetComponent<Camera>()!;
        Platform.Input.FeedMouse(RectGeometry.WorldToScreen(camera, target.Transform.Position));
        Platform.Input.FeedButton(0, true);
        Frames(1);
        Platform.Input.FeedButton(0, false);
        Frames(1);
    }

    private void Write(string path, string text) => Write(path, System.Text.Encoding.UTF8.GetBytes(text));

    private void Write(string path, byte[] file)
    {
        string place = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        File.WriteAllBytes(place, file);
    }

    private void Hear(LogLevel level, string text) => (level == LogLevel.Error ? _errors : _log).Add(text);

    private static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            EngineLoop.Frame(0.1f);
    }

    private static void FramesUntil(Func<bool> condition)
    {
        for (int i = 0; i < 6_000 && !condition(); i++)
            Frames(1);
        Assert.True(condition());
    }
}

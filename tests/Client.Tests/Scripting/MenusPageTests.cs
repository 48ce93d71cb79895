using System.Numerics;
using System.Text.RegularExpressions;

namespace Ombrel.Client.Tests.Scripting;

/// <summary>What docs/menus.md tells script writers: its examples make up a small game.</summary>
public sealed partial class MenusPageTests : ProgramTest
{
    private const string Script = "Lua/Game.bytes", Template = "UI/Battle/Scores.prefab";

    private static readonly string Page = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "menus.md"));

    private readonly string _contentBefore = Content.Root;
    private readonly string _folder = Directory.CreateTempSubdirectory("ombrel").FullName;

    public MenusPageTests()
    {
        Content.Root = _folder;
        foreach (string file in Directory.GetFiles(_contentBefore, "*", SearchOption.AllDirectories))
            Write(Path.GetRelativePath(_contentBefore, file), File.ReadAllBytes(file));
    }

    public override void Dispose()
    {
        base.Dispose();
        Content.Clear();
        Content.Root = _contentBefore;
        Directory.Delete(_folder, recursive: true);
    }

    [GeneratedRegex(@"^```\w+\n(?:(?://|--) content/(?<file>\S+)\n)?(?<text>.*?)^```", RegexOptions.Singleline | RegexOptions.Multiline)]
    private static partial Regex Example { get; }

    [GeneratedRegex(@"^\| `(?<class>[A-Z]\w+)` \| (?<members>.*) \|$", RegexOptions.Multiline)]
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
        FramesUntil(() => Counter is { Text: "4", FontSize: 44 }, 0.1f);
        Assert.Equal("Blue  10", Find("Troops")!.GetComponent<UiScrollView>()!.GetListCell(0)!.Get("Text")!.GetComponent<UiText>()!.Text);
        Click(Find("Fold")!.SceneObject);
        Assert.False(Find("Troops")!.SceneObject.ActiveSelf);
        FramesUntil(() => Lines.Exists(line => line.StartsWith("result: ", StringComparison.Ordinal)), 0.1f);
        Assert.Contains("a copy of UIRedDot", Lines);
        Assert.Contains("five seconds are over", Lines);

        Write(Script, game.Replace("seconds = 5", "seconds = 90"));
        Write(Template, File.ReadAllText(Path.Combine(_folder, Template)).Replace("\"fontSize\": 44", "\"fontSize\": 50"));
        Platform.Input.FeedKey(Key.F5, true);
        Frames(2);
        Platform.Input.FeedKey(Key.F5, false);
        FramesUntil(() => Counter is { Text: "89", FontSize: 50 }, 0.1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void APanelHearsKeysAndDragsUntilItCloses()
    {
        Write("UI/Battle/Piece.prefab", """
            { "name": "Scores", "rect": { "sizeDelta": [1000, 1000] }, "components": [{ "type": "UiPanel", "dict": { "Piece": "Box" } }], "children": [
                { "name": "Box", "rect": { "sizeDelta": [300, 300] }, "components": [{ "type": "UiImage" }, { "type": "DragTrigger" }], "children": [
                    { "name": "Clock", "components": [{ "type": "UiText" }] }] }] }
            """);
        Write(Script, """
            local panels = require "Assets.Lua.Menus.Panels"
            local function open(name, closed)
              panels.open({ template = "Battle/Piece", layer = "Bottom", open = function(panel)
                panel:drag("Piece", function(x, y) print(("dragged %.0f %.0f"):format(x, y)) end)
                panel:key("Escape", function() print(name) panel:close() closed() end)
                print("opened")
              end })
            end
            open("first", function() open("second", function() end) end)
            """);
        Launcher.Start();
        FramesUntil(() => Lines.Contains("opened"));
        Frames(10);
        Vector2 middle = RectGeometry.WorldToScreen(SceneObject.Find("/UICamera")!.GetComponent<Camera>()!, Find("Clock")!.Position);
        Platform.Input.FeedMouse(middle);
        Platform.Input.FeedButton(0, true);
        Frames(1);
        Platform.Input.FeedMouse(middle + new Vector2(Platform.Window.Width / 10f, 0f));
        Frames(1);
        Platform.Input.FeedButton(0, false);
        Frames(1);
        Assert.Contains("dragged 108 0", Lines);

        for (int press = 0; press < 4; press++)
        {
            Platform.Input.FeedKey(Key.Escape, true);
            Frames(1);
            Platform.Input.FeedKey(Key.Escape, false);
            Frames(10);
        }
        Assert.Equal(["first", "second"], Lines.Where(static line => line is "first" or "second"));
        Assert.Empty(Errors);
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

    private static UiText? Counter => Find("Clock")?.GetComponent<UiText>();

    private static Transform? Find(string path) => SceneObject.Find("/UIFramework/UI/Root/Bottom")?.Transform.Find("Scores/Box/" + path);

    private static void Click(SceneObject target)
    {
        Frames(10); // it opens with a movement
        Camera camera = SceneObject.Find("/UICamera")!.GetComponent<Camera>()!;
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
}

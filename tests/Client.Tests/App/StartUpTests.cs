using System.Globalization;
using System.Numerics;
using Ombrel.Client.Tests.Engine;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.App;

/// <summary>From the first scene to the running game.</summary>
public sealed class StartUpTests : WindowTest, IDisposable
{
    private const string Loading = "/UIFramework/UI/Root/Loading/";

    private static readonly string MiscTable = Path.Combine(AppPaths.Content, "Config/Misc.txt");

    private readonly List<string> _shown = [];

    public StartUpTests()
    {
        SceneManager.Reset();
        Clock.Reset();
    }

    private static GameEntry Entry => SceneObject.Find("/GameEntry")!.GetComponent<GameEntry>()!;

    private static string? Percentage => TextAt("LaunchGameProgress/Bottom/ProgressBar/Text");

    public void Dispose()
    {
        SceneManager.Reset();
        if (File.Exists(MiscTable + ".away"))
            File.Move(MiscTable + ".away", MiscTable);
    }

    [Fact]
    public void BarCountsTheStepsAndGoes()
    {
        var complaints = new List<string>();
        void Hear(LogLevel level, string text)
        {
            if (level == LogLevel.Error)
                complaints.Add(text);
        }
        Log.Written += Hear;
        Launcher.Start();
        Frames(120);
        Log.Written -= Hear;
        Assert.Empty(complaints); // the sample content has all that the modules read
        Assert.Equal(["28%", "42%", "57%", "71%", "85%", "100%"], _shown);
        Assert.True(Entry.IsReady);
        Assert.Null(SceneObject.Find(Loading + "LaunchGameProgress"));
        Assert.Null(SceneObject.Find(Loading + "MessageBox"));
        Assert.NotNull(HostLuaBridge.Facade!.RetrieveMediator<ClientOnly.Map.MapMediator>());
    }

    [Fact]
    public void GameStartsAgainForAnotherServer()
    {
        Launcher.Start();
        Frames(120);
        GameFacade? first = HostLuaBridge.Facade;
        new SceneObject("switch").AddComponent<SwitchServer>().Data = "mine";
        SwitchServer.Switch("world-2");
        _shown.Clear();
        string? heard = null;
        void Hear(LogLevel level, string text) => heard ??= text.StartsWith("world: ") ? text : null;
        Log.Written += Hear;
        Frames(120);
        Log.Written -= Hear;
        Assert.Equal("100%", _shown.Last());
        Assert.True(Entry.IsReady);
        Assert.NotSame(first, HostLuaBridge.Facade);
        Assert.Equal("world: world-2", heard);
        Assert.Null(SwitchServer.Instance);
        Assert.Equal("", GameGlobalSetting.SwitchServerWorldId);
    }

    [Fact]
    public void MissingTableCanBePutBackAndTriedAgain()
    {
        File.Move(MiscTable, MiscTable + ".away");
        Launcher.Start();
        Frames(60);
        Assert.Equal(string.Format(CultureInfo.InvariantCulture, VersionCheckerText.TipsLaunchFail, 3, GameEntry.MaxStep), TextAt("MessageBox/ContentText"));
        Assert.False(Entry.IsReady);

        Press("MessageBox/YesBtn");
        Frames(60);
        Assert.True(SceneObject.Find(Loading + "MessageBox")!.ActiveInHierarchy); // it is still missing

        File.Move(MiscTable + ".away", MiscTable);
        Press("MessageBox/YesBtn");
        Frames(120);
        Assert.True(Entry.IsReady);
    }

    [Fact]
    public void FailedModulesCanBeMadeAgain()
    {
        Launcher.Start();
        Limited.While(() => SceneObject.Find("/Scene") == null, () => Frames(1));
        SceneObject scene = SceneObject.Find("/Scene")!;
        scene.Name = "Elsewhere"; // the view modules don't find their place
        Frames(60);
        Assert.Contains("4/7", TextAt("MessageBox/ContentText"));
        Assert.Null(HostLuaBridge.Facade);
        scene.Name = "Scene";
        Press("MessageBox/YesBtn");
        Frames(120);
        Assert.True(Entry.IsReady);
    }

    [Fact]
    public void BarAndQuestionAreSeen()
    {
        Picture? bar = null, box = null;
        void Look()
        {
            if (Percentage == "57%" && bar == null)
                bar = Platform.Graphics.Capture();
        }
        InWindow(() =>
        {
            EngineLoop.Drawn += Look;
            Launcher.Start();
            for (int i = 0; i < 60 && bar == null; i++)
                Frames(1);
            EngineLoop.Drawn -= Look;
            SceneObject.Find(Loading + "MessageBox")!.GetComponent<MessageBox>()!.ShowTips(
                VersionCheckerText.TipsFail, VersionCheckerText.Retry, null, VersionCheckerText.No, null);
            void LookAgain() => box = Platform.Graphics.Capture();
            EngineLoop.Drawn += LookAgain;
            Frames(2);
            EngineLoop.Drawn -= LookAgain;
            SceneManager.Reset();
        });
        Keep("startup-bar", bar!);
        Keep("startup-question", box!);
        var gold = Color.FromBytes(0xe3, 0xa5, 0x65);
        Near(gold, bar![100, 880]); // four sevenths of the bar are full
        Assert.True(bar[440, 880].R < 0.2f);
        Near(Color.FromBytes(0xd0, 0x81, 0x3f), box![290, 563]); // the button that tries again
    }

    private static string? TextAt(string path) => SceneObject.Find(Loading + path)?.GetComponent<Label>()?.Text;

    private void Frames(int count)
    {
        for (int i = 0; i < count; i++)
        {
            EngineLoop.Frame(1f / 60);
            if (Percentage is { Length: > 0 } text && _shown.LastOrDefault() != text)
                _shown.Add(text);
        }
    }

    private void Press(string path)
    {
        Vector3 place = SceneObject.Find(Loading + path)!.Transform.Position;
        Platform.Input.FeedMouse(RectGeometry.WorldToScreen(SceneObject.Find("/UICamera")!.GetComponent<Camera>(), place));
        Platform.Input.FeedButton(0, true);
        Frames(1);
        Platform.Input.FeedButton(0, false);
        Frames(1);
    }
}

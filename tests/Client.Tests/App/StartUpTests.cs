using Client.Common;
using ClientOnly.App;
using Ombrel.Client.Tests.Engine;
using Ombrel.Engine;

namespace Ombrel.Client.Tests.App;

/// <summary>From the first scene to the running game, without and with a window.</summary>
public sealed class StartUpTests : WindowTest, IDisposable
{
    private const string Loading = "/UIFramework/UI/Root/Loading/";

    public StartUpTests()
    {
        SceneManager.Reset();
        Clock.Reset();
    }

    public void Dispose()
    {
        SceneManager.Reset();
        DesignDataLoader.Destroy();
    }

    [Fact]
    public void BarCountsTheStepsAndGoes()
    {
        Launcher.Start();
        var shown = new List<string>();
        for (int i = 0; i < 120; i++)
        {
            EngineLoop.Frame(1f / 60);
            if (SceneObject.Find(Loading + "LaunchGameProgress/Bottom/ProgressBar/Text")?.GetComponent<Label>()?.Text is { Length: > 0 } text &&
                shown.LastOrDefault() != text)
                shown.Add(text);
        }
        Assert.Equal(["28%", "42%", "57%", "71%", "85%", "100%"], shown);
        Assert.Null(SceneObject.Find(Loading + "LaunchGameProgress"));
        Assert.Null(SceneObject.Find(Loading + "MessageBox"));
        Assert.True(SceneObject.Find("/GameEntry")!.GetComponent<GameEntry>()!.IsReady);
        var facade = HostLuaBridge.Facade!;
        Assert.Equal(73, facade.Proxies.Count);
    }
}

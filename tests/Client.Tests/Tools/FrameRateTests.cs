using ClientOnly.ShortcutKey;

namespace Ombrel.Client.Tests.Tools;

public sealed class FrameRateTests : IDisposable
{
    private readonly Label _text;

    public FrameRateTests()
    {
        SceneManager.Reset();
        Clock.Reset();
        Config.FPS = 30;
        _text = new SceneObject("FPS").AddComponent<Label>();
        _text.SceneObject.AddComponent<FPS>();
    }

    public void Dispose()
    {
        SceneManager.Reset();
        Clock.Reset();
        Performance.ShowPerformance = false;
        (Performance.FPS, Performance.Ping) = (60, 0);
    }

    private static void Play(int frames, float seconds)
    {
        for (int i = 0; i < frames; i++)
            EngineLoop.Frame(seconds / frames);
    }

    [Fact]
    public void FramesAreCountedHiddenOrShownButNotInAPause()
    {
        Play(61, 1.0168f); // the first interval begins with the wanted rate
        Assert.Equal(90, Performance.FPS);
        Play(20, 1.01f);
        Assert.Equal(19, Performance.FPS);
        Clock.TimeScale = 0f;
        Play(10, 100f);
        Clock.TimeScale = 1f;
        Play(40, 0.99f);
        Assert.Equal(40, Performance.FPS);
        Assert.Equal("", _text.Text);
        Assert.False(_text.Enabled);
    }

    [Theory]
    [InlineData(99, "Ping:99", 0f, 1f)]
    [InlineData(300, "Ping:300", 1f, 0.92f)]
    [InlineData(301, "Ping:301", 1f, 0f)]
    [InlineData(-1, "Ping:Lost", 0f, 1f)]
    public void TheTextTellsThePingByItsColour(int ping, string expected, float red, float green)
    {
        Performance.ShowPerformance = true;
        Assert.True(_text.Enabled);
        Performance.Ping = ping;
        EngineLoop.Frame(3725.6f);
        EngineLoop.Frame(1.1f);
        Assert.Contains(expected, _text.Text);
        Assert.EndsWith("Time:01:02:06", _text.Text);
        Assert.Equal((red, green), (_text.Color.R, MathF.Round(_text.Color.G, 2)));
    }
}

namespace Ombrel.Client.Tests.Engine;

/// <summary>
/// A test that looks at the real window. Each window lives and dies inside one call, so tests must not await in between.
/// Set PICTURES to a folder to keep what was seen.
/// </summary>
[Collection("window")]
public abstract class WindowTest
{
    /// <summary>Draws some frames and returns the last one's picture.</summary>
    protected static Picture See(string name, Action draw, int width = 540, int height = 960, int frames = 1)
    {
        Picture? picture = null;
        InWindow(() =>
        {
            for (int i = 0; i < frames; i++)
            {
                Clock.Advance(1f / 60);
                Platform.Window.Poll();
                Platform.Graphics.BeginFrame(Color.Black);
                draw();
                if (i == frames - 1)
                    picture = Platform.Graphics.Capture();
                Platform.Graphics.EndFrame();
            }
        }, width, height);
        Keep(name, picture!);
        return picture!;
    }

    protected static void Keep(string name, Picture picture)
    {
        if (Environment.GetEnvironmentVariable("PICTURES") is { Length: > 0 } folder)
            picture.Save(Path.Combine(folder, name + ".png"));
    }

    protected static void InWindow(Action body, int width = 540, int height = 960)
    {
        if (!Display.Available())
            Assert.Skip("no display: run ./test, which brings its own");
        Platform.OpenWindow("test", width, height);
        try
        {
            body();
        }
        finally
        {
            Platform.UseHeadless();
            EngineLoop.Background = Color.Black; // some pages bring their own
        }
    }

    protected static void Near(Color expected, Color actual, float tolerance = 0.02f)
    {
        float off = Math.Max(Math.Max(Math.Abs(expected.R - actual.R), Math.Abs(expected.G - actual.G)), Math.Abs(expected.B - actual.B));
        Assert.True(off <= tolerance, $"expected {expected}, saw {actual}");
    }
}

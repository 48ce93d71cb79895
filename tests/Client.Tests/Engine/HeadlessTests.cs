using System.Numerics;
using Ombrel.Gallery;

namespace Ombrel.Client.Tests.Engine;

public class HeadlessTests
{
    [Fact]
    public void AQuickClickShowsInTwoFrames()
    {
        var input = new InputState();
        input.FeedMouse(new(5, 6));
        input.FeedButton(0, true);
        input.FeedButton(0, false);
        input.FeedKey(Key.A, true);
        input.FeedKey(Key.A, false);
        input.FeedText("你");
        input.NextFrame();
        Assert.True(input.WasMousePressed(0) && input.IsMouseDown(0) && input.WasKeyPressed(Key.A) && !input.WasKeyReleased(Key.A));
        Assert.Equal("你", input.Text);
        Assert.Equal(new Touch(0, TouchPhase.Began, new(5, 6), default), Assert.Single(input.Touches));
        input.FeedMouse(new(9, 6));
        input.NextFrame();
        Assert.True(input.WasMouseReleased(0) && !input.IsMouseDown(0) && input.WasKeyReleased(Key.A));
        Assert.Equal(new Touch(0, TouchPhase.Ended, new(9, 6), new(4, 0)), Assert.Single(input.Touches));
        input.NextFrame();
        Assert.Empty(input.Touches);
        Assert.Equal("", input.Text);
    }

    [Fact]
    public void FingersBeginMoveAndEnd()
    {
        var input = new InputState();
        var phases = new List<TouchPhase>();
        void Frame()
        {
            input.NextFrame();
            foreach (Touch touch in input.Touches)
                phases.Add(touch.Phase);
        }
        input.FeedTouch(3, Vector2.One, true);
        Frame();
        input.FeedTouch(3, Vector2.Zero, true);
        Frame();
        Frame();
        input.LiftTouch(3);
        Frame();
        Frame();
        Assert.Equal([TouchPhase.Began, TouchPhase.Moved, TouchPhase.Stationary, TouchPhase.Ended], phases);
    }

    [Fact]
    public void SoundsLastAsLongAsTheirFilesWithoutACard()
    {
        Platform.UseHeadless();
        Clock.Reset();
        AudioClip clip = Platform.Audio.Load("tone", DrawingPage.Tone(440, 0.5f))!;
        Assert.Equal(0.5f, clip.Length, 3);
        Voice once = Platform.Audio.Play(clip, pitch: 2f);
        Voice loop = Platform.Audio.Play(clip, loop: true);
        Clock.Advance(0.2f);
        Assert.True(once.Playing);
        Assert.Equal(0.4f, once.Time, 3);
        Clock.Advance(0.4f);
        Assert.False(once.Playing);
        Assert.Equal(0.1f, loop.Time, 3);
        loop.Stop();
        Assert.False(loop.Playing);
    }

    [Fact]
    public void BrokenFilesGiveOneLineAndNothing()
    {
        Platform.UseHeadless();
        var lines = new List<string>();
        void Listen(LogLevel level, string text) => lines.Add($"{level} {text}");
        Log.Written += Listen;
        Assert.Null(Platform.Audio.Load("Sound/a.wav", "nonsense"u8.ToArray()));
        Assert.Null(Platform.Graphics.LoadTexture("Texture/b.png", [0x89, (byte)'P', (byte)'N', (byte)'G', 1, 2, 3]));
        Log.Written -= Listen;
        Assert.Collection(lines, line => Assert.StartsWith("Error sound Sound/a.wav", line), line => Assert.StartsWith("Error picture Texture/b.png", line));
    }

    [Fact]
    public void PicturesAreWrittenAsPngAndJpeg()
    {
        Platform.UseHeadless();
        string folder = Directory.CreateTempSubdirectory().FullName;
        byte[] rgba = new byte[32 * 16 * 4];
        for (int i = 0; i < rgba.Length; i += 4)
            (rgba[i], rgba[i + 3]) = (200, 255);
        foreach (string name in (string[])["a.png", "new/b.jpg", "c.jpeg"])
        {
            string path = Path.Combine(folder, name);
            Assert.True(new Picture(32, 16, rgba).Save(path));
            Texture texture = Platform.Graphics.LoadTexture(name, File.ReadAllBytes(path))!;
            Assert.Equal((32, 16), (texture.Width, texture.Height));
        }
        Assert.False(new Picture(32, 16, rgba).Save(Path.Combine(folder, "d.gif")));
        Directory.Delete(folder, true);
    }
}

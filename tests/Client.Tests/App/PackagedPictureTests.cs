using System.Net;
using System.Security.Cryptography;
using Common.Bootstrap;
using Ombrel.Client.Tests.Base;
using Ombrel.Client.Tests.Engine;

namespace Ombrel.Client.Tests.App;

/// <summary>Files of the program that need no assets, and the pictures of its first moments.</summary>
public sealed class PackagedPictureTests : WindowTest, IDisposable
{
    private readonly string _root = Directory.CreateTempSubdirectory("packaged").FullName;
    private readonly List<string> _errors = [];
    private int _requests;

    public PackagedPictureTests()
    {
        SceneManager.Reset();
        Clock.Reset();
        StreamingAssetsReader.Root = _root;
        StreamingAssetsReader.LoadErrorEvent = (address, error) => _errors.Add($"{Path.GetFileName(address)} {error}");
    }

    public void Dispose()
    {
        StreamingAssetsReader.Root = AppPaths.Content;
        StreamingAssetsReader.FilePathTransformer = null;
        StreamingAssetsReader.Unload();
        SceneManager.Reset();
        Directory.Delete(_root, recursive: true);
    }

    [Theory]
    [InlineData("third", 3, 3, "text", null)]
    [InlineData("never", 3, 4, null, "never HTTP/1.1 503 Service Unavailable(503)")]
    [InlineData("never", -5, 1, null, "never HTTP/1.1 503 Service Unavailable(503)")]
    [InlineData("empty", 3, 1, null, "empty null data")]
    public void RequestsAreRepeatedUntilSomethingComes(string name, int retries, int requests, string? expected, string? error)
    {
        using var server = new TestServer(Answer);
        StreamingAssetsReader.Root = server.Address.TrimEnd('/');
        Task<Stream?> reading = StreamingAssetsReader.ReadRawAsync(name, null, retries);
        Assert.True(ContentServer.Until(() => reading.IsCompleted));
        Assert.Equal(expected, TextOf(reading));
        Assert.Equal((requests, error), (_requests, _errors.SingleOrDefault()));
    }

    [Fact]
    public void FilesAreReadWhereTheyLie()
    {
        using var key = Aes.Create();
        File.WriteAllText(Path.Combine(_root, "a.txt"), "own");
        File.WriteAllBytes(Path.Combine(_root, "b.txt"), key.EncryptCbc("other"u8, key.IV));
        Assert.Equal("own", TextOf(StreamingAssetsReader.ReadRawAsync("a.txt")));
        Assert.Null(TextOf(StreamingAssetsReader.ReadRawAsync("c.txt")));
        StreamingAssetsReader.FilePathTransformer = name => name == "a.txt" ? Path.Combine(_root, "b.txt") : "/no/such/file";
        Assert.Equal("other", TextOf(StreamingAssetsReader.ReadRawAsync("a.txt", key)));
        Assert.Equal("other", TextOf(StreamingAssetsReader.ReadRawAsync("b.txt", key)));
        Assert.Empty(_errors);
    }

    [Fact]
    public void SplashPicturesFillTheWindowOneAfterTheOther()
    {
        Save("Splash/1.png", 108, 192, Color.Red);
        Save("Splash/2.png", 1080, 1920, Color.Green);
        Save("Splash/4.png", 1080, 1920, Color.Blue); // 3 is missing
        bool isDone = false;
        var seen = new List<Color>();
        InWindow(() =>
        {
            SplashScreen.ShowSplash(() => isDone = true);
            void Look() => seen.Add(Platform.Graphics.Capture()[Platform.Window.Width / 2, Platform.Window.Height / 2]);
            EngineLoop.Drawn += Look;
            for (int i = 0; i < 100 && !isDone; i++)
                EngineLoop.Frame(0.1f);
            EngineLoop.Drawn -= Look;
            Assert.Null(SceneObject.Find("/Splash"));
            SceneManager.Reset();
        }, 800, 600);
        Assert.True(isDone);
        Assert.Equal([Color.Red, Color.Green], seen.Where(static color => color.R == 1f || color.G == 1f || color.B == 1f).Distinct());
        Assert.Contains(seen, static color => color.R is > 0.2f and < 0.8f);
    }

    [Fact]
    public void LoadingPictureComesWithoutAssetsAndCanBeChanged()
    {
        Save("Loading/a.png", 30, 20, Color.Red);
        Save("Loading/b.png", 40, 50, Color.Red);
        Image image = new SceneObject("Picture", null, rect: true).AddComponent<Image>();
        UIImage picture = image.SceneObject.AddComponent<UIImage>();
        picture.fileName = "a";
        EngineLoop.Frame(0.1f);
        EngineLoop.Frame(0.1f);
        Assert.Equal((30f, 20f, Color.White), (image.RectTransform.Rect.Width, image.RectTransform.Rect.Height, image.Color));
        picture.SetSprite("a");
        picture.SetSprite("b");
        Assert.Equal(Color.Clear, image.Color);
        EngineLoop.Frame(0.1f);
        EngineLoop.Frame(0.1f);
        Assert.Equal((40f, Color.White), (image.RectTransform.Rect.Width, image.Color));
        picture.SetSprite("missing");
        EngineLoop.Frame(0.1f);
        EngineLoop.Frame(0.1f);
        Assert.Equal((40f, Color.White), (image.RectTransform.Rect.Width, image.Color));
    }

    private static string? TextOf(Task<Stream?> reading) => reading.Result is { } file ? new StreamReader(file).ReadToEnd() : null;

    private void Save(string name, int width, int height, Color color)
    {
        byte[] pixels = new byte[width * height * 4];
        for (int i = 0; i < pixels.Length; i += 4)
            (pixels[i], pixels[i + 1], pixels[i + 2], pixels[i + 3]) = ((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255), 255);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_root, name))!);
        Assert.True(new Picture(width, height, pixels).Save(Path.Combine(_root, name)));
    }

    private void Answer(HttpListenerContext context)
    {
        int count = Interlocked.Increment(ref _requests);
        if (context.Request.Url!.AbsolutePath == "/empty")
            return;
        if (context.Request.Url.AbsolutePath == "/third" && count == 3)
            context.Response.OutputStream.Write("text"u8);
        else
            context.Response.StatusCode = 503;
    }
}

using System.Buffers.Binary;
using System.Text;
using ClientOnly.Tools;
using CSCommon.Common;
using Ombrel.Client.Tests.Base;
using Ombrel.Client.Tests.Engine;

namespace Ombrel.Client.Tests.Tools;

/// <summary>Pictures that are taken of the game, and videos that are shown in it.</summary>
public sealed class PictureTests : WindowTest, IDisposable
{
    private const int Side = 64;

    private readonly string _folder = Directory.CreateTempSubdirectory("ombrel").FullName;

    public PictureTests()
    {
        AppPaths.Redirect(_folder);
        SceneManager.Reset();
        Clock.Reset();
    }

    public void Dispose()
    {
        SceneManager.Reset();
        AppPaths.Redirect(null);
        Clock.Reset();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void ACaptureIsSavedWithItsWatermark()
    {
        InWindow(() =>
        {
            int events = 0;
            var capture = new CaptureImage(0.2f) { startCapture = () => events++, endCapture = () => events += 10 };
            capture.SaveCaptureImage(); // there is none yet
            EngineLoop.Background = Color.Blue;
            capture.StartCaptureImage();
            EngineLoop.Frame(0.1f);
            Assert.Equal(1, events);
            for (int i = 0; i < 3; i++)
                EngineLoop.Frame(0.1f);
            EngineLoop.Background = Color.Black;
            Assert.Equal(11, events);
            Texture shown = capture.captureTexture!;
            capture.CoverWartermarkAndSave(Platform.Graphics.CreateTexture("mark", 16, 16, Plain(Color.Red, 16)), 40, 20);
            Assert.Same(shown, capture.captureTexture);
            Assert.False(shown.Released);
        });
        string file = Assert.Single(Directory.GetFiles(AppPaths.Pictures));
        Picture saved = PictureFile.Read(file, File.ReadAllBytes(file))!;
        Assert.Equal((540, 960), (saved.Width, saved.Height));
        Near(Color.Red, saved[48, 960 - 28], 0.05f); // counted from the lower left
        Near(Color.Blue, saved[48, 28], 0.05f);
    }

    [Fact]
    public void AVideoShowsItsPicturesInTimeAndTellsOfItsEnd()
    {
        byte[] video = WriteVideo(Color.Red, Color.Blue);
        Assert.Equal(1f, SoundFile.LengthOf("sound", AviFile.Read("video", video)!.GetSound()));
        Assert.Null(AviFile.Read("broken", video[..100]));
        using var server = new TestServer(context => context.Response.OutputStream.Write(video));
        InWindow(() =>
        {
            int ready = 0, ends = 0;
            var canvas = new SceneObject("Canvas");
            canvas.AddComponent<Canvas>();
            var screen = new SceneObject("Screen", canvas.Transform, rect: true);
            screen.RectTransform!.SizeDelta = new(400, 400);
            MoviePlayer movie = screen.AddComponent<MoviePlayer>();
            (movie.ReadyToPlayCall, movie.OnPlayCompleted) = (() => ready++, () => ends++);
            Assert.Throws<NotSupportedException>(() => movie.Play("/video.avi", loop: true));
            movie.Play(server.Address, loop: true);
            for (int i = 0; i < 1000 && ready == 0; i++)
            {
                Thread.Sleep(2);
                EngineLoop.Frame(0f);
            }
            Assert.Equal(1, ready);
            Near(Color.Red, See(0.25f), 0.05f);
            Near(Color.Blue, See(0.5f), 0.05f);
            Assert.Equal(0, ends);
            Near(Color.Red, See(0.5f), 0.05f); // from the beginning again
            Assert.Equal(1, ends);
            movie.Stop();
            See(5f);
            Assert.Equal(1, ends);
        });
    }

    [Fact]
    public void RectanglesOfTheCollisionTestLieOnTheGround()
    {
        var box = new Obb();
        box.Reset(new(1, 2), 4, 1, fixMath.PI / 2);
        InWindow(() =>
        {
            Camera camera = new SceneObject("Camera").AddComponent<Camera>();
            (camera.Transform.Position, camera.Transform.EulerAngles) = (new(1f, 50f, 2f), new(90f, 0f, 0f));
            ObbPainter.Instance.Show(box, box);
            Assert.True(See(0.1f).B > 0.4f);
            camera.Transform.Position += new System.Numerics.Vector3(0f, 0f, 1.5f); // it stands upright
            Assert.True(See(0.1f).B > 0.4f);
            camera.Transform.Position += new System.Numerics.Vector3(1.5f, 0f, -1.5f);
            Assert.Equal(0f, See(0.1f).B);
        });
    }

    private static Color See(float seconds)
    {
        Color middle = default;
        void Look() => middle = Platform.Graphics.Capture()[270, 480];
        EngineLoop.Drawn += Look;
        EngineLoop.Frame(seconds);
        EngineLoop.Drawn -= Look;
        return middle;
    }

    private static byte[] Plain(Color color, int side)
    {
        byte[] rgba = new byte[side * side * 4];
        for (int i = 0; i < rgba.Length; i += 4)
            BinaryPrimitives.WriteUInt32LittleEndian(rgba.AsSpan(i), color.Packed);
        return rgba;
    }

    /// <summary>Each colour for half a second, with 8,000 samples a second.</summary>
    private byte[] WriteVideo(params Color[] colors)
    {
        byte[] header = new byte[56], sound = new byte[56], format = [1, 0, 1, 0, 0x40, 0x1F, 0, 0, 0x40, 0x1F, 0, 0, 1, 0, 8, 0];
        "vidsMJPG"u8.CopyTo(header);
        "auds"u8.CopyTo(sound);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(20), 1);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(24), 2);
        byte[] pictures = [.. "movi"u8, .. colors.SelectMany(color =>
        {
            string path = Path.Combine(_folder, "frame.jpg");
            new Picture(Side, Side, Plain(color, Side)).Save(path);
            return (byte[])[.. Chunk("00dc", File.ReadAllBytes(path)), .. Chunk("01wb", new byte[4000])];
        })];
        byte[] streams =
        [
            .. "hdrl"u8, .. Chunk("LIST", [.. "strl"u8, .. Chunk("strh", header), .. Chunk("strf", new byte[40])]),
            .. Chunk("LIST", [.. "strl"u8, .. Chunk("strh", sound), .. Chunk("strf", format)]),
        ];
        return Chunk("RIFF", [.. "AVI "u8, .. Chunk("LIST", streams), .. Chunk("LIST", pictures)]);
    }

    private static byte[] Chunk(string name, byte[] body) =>
        [.. Encoding.ASCII.GetBytes(name), .. BitConverter.GetBytes(body.Length), .. body, .. new byte[body.Length & 1]];
}

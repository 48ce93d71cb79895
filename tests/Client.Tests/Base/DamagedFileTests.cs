using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using WebRequest = Ombrel.Base.WebRequest;

namespace Ombrel.Client.Tests.Base;

/// <summary>Files and answers that once ended the program, hung it or filled its memory. Each counts as absent, and play goes on.</summary>
public sealed class DamagedFileTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName, _root = Content.Root;

    public DamagedFileTests()
    {
        Platform.UseHeadless();
        Content.Root = _folder;
        Assert.True(new Picture(2, 2, new byte[16]).Save(Path.Combine(_folder, "good.png")));
    }

    public void Dispose()
    {
        Preferences.Close();
        Content.Clear();
        Content.Root = _root;
        Directory.Delete(_folder, recursive: true);
    }

    private string Write(string name, string text)
    {
        string path = Path.Combine(_folder, name);
        File.WriteAllText(path, text, Encoding.Latin1);
        return path;
    }

    [Theory]
    [InlineData("a null for a sprite", "a.sheet", """{ "texture": "good.png", "sprites": { "one": null } }""")]
    [InlineData("a null for a name", "a.sheet", """{ "texture": "good.png", "grid": { "names": [null] } }""")]
    [InlineData("a null for a list", "a.mat", """{ "floats": null }""")]
    [InlineData("a null for a track", "a.anim", """{ "tracks": [null] }""")]
    [InlineData("a chunk that leads back to itself", "a.wav", "RIFF....WAVELIST\xF8\xFF\xFF\xFF........")]
    [InlineData("a sound that only memory errors can read", "a.wav", "OggS\0\x02..............\x01vorbis....\x01\0\0\0............")]
    public void AssetIsAbsent(string fault, string name, string text)
    {
        _ = fault;
        Write(name, text);
        Assert.Null(Content.Load("Assets/Res/" + name, Content.TypeOf(name)));
    }

    [Theory]
    [InlineData("\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\x5D\xC0\0\0\x5D\xC1\x08\x06\0\0\0", 24000L * 24001)]
    [InlineData("\x89PNG\r\n\x1A\n\0\0\0\x04CgBI\0\0\0\x01\0\0\0\x01\0\0\0\rIHDR\0\0\x5D\xC0\0\0\x5D\xC0\x08\x06", null)]
    [InlineData("\xFF\xD8\xFF\xE0\0\x04..\xFF\xC0\0\x11\x08\xFF\xFF\xFF\xFE\x03", 65535L * 65534)]
    [InlineData("\xFF\xD8\xFF\xFF\xFF\xC0\0\x11\x08\0\x01\0\x01\x03", null)]
    [InlineData("BM............\x28\0\0\0\xFF\xFF\0\0\0\0\x01\0\x01\0\x18\0", 65535L * 65536)]
    [InlineData("BM............\x0C\0\0\0\xFF\xFF\xFF\xFF\x01\0\x18\0", null)]
    public void PixelsAreCountedBeforeTheyAreUnpacked(string head, long? pixels) =>
        Assert.Equal(pixels, PictureHead.CountPixels(Encoding.Latin1.GetBytes(head)));

    [Fact]
    public void BlankPictureOfFewBytesIsAbsent()
    {
        const int Side = 5000;
        using var file = new MemoryStream();
        file.Write([0x89, .. "PNG\r\n\x1A\n"u8]);
        byte[] head = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(head, Side);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), Side);
        head[8] = 1; // a bit for each pixel
        var rows = new MemoryStream();
        using (var packed = new ZLibStream(rows, CompressionLevel.Optimal))
            packed.Write(new byte[Side * (1 + Side / 8)]);
        foreach ((string name, byte[] body) in (ReadOnlySpan<(string, byte[])>)[("IHDR", head), ("IDAT", rows.ToArray()), ("IEND", [])])
        {
            byte[] length = new byte[4];
            BinaryPrimitives.WriteInt32BigEndian(length, body.Length);
            file.Write([.. length, .. Encoding.ASCII.GetBytes(name), .. body, 0, 0, 0, 0]);
        }
        Assert.InRange(file.Length, 1, 10_000);
        Assert.Null(Platform.Graphics.LoadTexture("blank", file.ToArray()));
    }

    [Fact]
    public void PreferenceWithoutValueIsAbsent()
    {
        Preferences.Open(Write("preferences.json", """{ "empty": null, "full": "1" }"""));
        Assert.Equal(("none", "1"), (Preferences.GetString("empty", "none"), Preferences.GetString("full")));
    }

    [Fact]
    public void BundleThatPromisesGigabytesIsAbsent()
    {
        string path = Path.Combine(_folder, "assets/res/a.txt.ab");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (ZipArchive archive = ZipFile.Open(path, ZipArchiveMode.Create))
        using (var writer = new StreamWriter(archive.CreateEntry("assets/res/a.txt").Open()))
            writer.Write("text");
        byte[] file = File.ReadAllBytes(path);
        int directory = file.AsSpan().LastIndexOf("PK\x01\x02"u8);
        BitConverter.TryWriteBytes(file.AsSpan(directory + 24), 3_000_000_000u);
        File.WriteAllBytes(path, file);
        AppPaths.Redirect(_folder);
        Directory.CreateDirectory(BuildConfig.WritablePath + "assets/res");
        File.Move(path, BuildConfig.WritablePath + "assets/res/a.txt.ab");
        var manifest = new Manifest();
        manifest.ParseWithString("assets/res/a.txt.ab 0 0 0");
        byte[]? content = new PackedFiles(manifest).Read("Assets/Res/a.txt");
        AppPaths.Redirect(null);
        Assert.True(content == null || Encoding.UTF8.GetString(content) == "text");
    }

    [Fact]
    public void AnswerWithoutEndIsCutOff()
    {
        using var server = new TestServer(context =>
        {
            context.Response.AddHeader("Content-Encoding", "gzip");
            using var packed = new GZipStream(context.Response.OutputStream, CompressionLevel.Fastest);
            byte[] zeros = new byte[1 << 20];
            for (int i = 0; i < 200; i++)
                packed.Write(zeros);
        });
        WebRequest request = new WebRequest(server.Address + "large").Send();
        Assert.True(SpinWait.SpinUntil(() => request.IsDone, 20_000));
        Assert.False(request.Succeeded);
        Assert.InRange(request.ReceivedBytes, 1, request.MostBytes);
    }
}

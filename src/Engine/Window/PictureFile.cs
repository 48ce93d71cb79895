using Raylib_cs;
using LibraryImage = Raylib_cs.Image;

namespace Ombrel.Engine;

/// <summary>Picture files; works without a window.</summary>
internal static unsafe class PictureFile
{
    static PictureFile() => Raylib.SetTraceLogLevel(TraceLogLevel.Warning);

    public static Picture? Read(string name, ReadOnlySpan<byte> file) =>
        Read(name, file, static (width, height, rgba) => new Picture(width, height, rgba.ToArray()));

    /// <summary>The pixels are there during the call only.</summary>
    public static T? Read<T>(string name, ReadOnlySpan<byte> file, Func<int, int, ReadOnlySpan<byte>, T> make) where T : class
    {
        string? type = file switch
        {
            [0x89, (byte)'P', (byte)'N', (byte)'G', ..] => ".png",
            [0xFF, 0xD8, ..] => ".jpg",
            [(byte)'B', (byte)'M', ..] => ".bmp",
            _ => null,
        };
        bool isSound = type != null && PictureHead.CountPixels(file) is > 0 and <= PictureHead.MostPixels;
        LibraryImage image = isSound ? Raylib.LoadImageFromMemory(type, file.ToArray()) : default;
        if (image.Data == null)
        {
            Log.Error($"picture {name}: {(file.IsEmpty ? "no data" : "not a readable PNG, JPEG or BMP file")}");
            return null;
        }
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
        T picture = make(image.Width, image.Height, new(image.Data, image.Width * image.Height * 4));
        Raylib.UnloadImage(image);
        return picture;
    }

    public static bool Write(Picture picture, string path)
    {
        string extension = Path.GetExtension(path).ToLowerInvariant();
        if (extension is not (".png" or ".jpg" or ".jpeg"))
        {
            Log.Error($"picture {path}: only PNG and JPEG files are written");
            return false;
        }
        // The library knows JPEG by ".jpg" only.
        string written = extension == ".jpeg" ? Path.ChangeExtension(path, ".jpg") : path;
        bool done;
        try
        {
            if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder)
                Directory.CreateDirectory(folder);
            fixed (byte* data = picture.Rgba)
                done = Raylib.ExportImage(new LibraryImage { Data = data, Width = picture.Width, Height = picture.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 }, written);
            if (done && written != path)
                File.Move(written, path, true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            done = false;
        }
        if (!done)
            Log.Error($"picture {path} can't be written");
        return done;
    }
}

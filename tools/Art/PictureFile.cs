using SkiaSharp;

namespace Ombrel.Art;

static class PictureFile
{
    public static SKBitmap New(int width, int height) => new(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));

    public static void Save(this SKBitmap picture, string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using SKPixmap pixels = picture.PeekPixels() ?? throw new InvalidOperationException("no pixels");
        using SKData data = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.AllFilters, 9)) ?? throw new IOException(path);
        using FileStream file = File.Create(path);
        data.SaveTo(file);
    }
}

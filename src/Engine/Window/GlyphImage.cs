using Raylib_cs;

namespace Ombrel.Engine;

/// <summary>How much a character covers of each pixel, the uppermost row first, and where it stands beside the pen.</summary>
internal readonly record struct GlyphImage(int Width, int Height, byte[] Coverage, Rect Bounds)
{
    public static unsafe GlyphImage? Rasterise(FontFile font, int rune, int pixelSize)
    {
        // The library's size is that of the whole line.
        int line = font.Ascent - font.Descent, size = Math.Max(1, (int)MathF.Round((float)pixelSize * line / font.UnitsPerEm));
        int ascent = (int)(font.Ascent * ((float)size / line));
        GlyphInfo* info;
        fixed (byte* data = font.Data)
            info = Raylib.LoadFontData(data, font.Data.Length, size, &rune, 1, FontType.Default);
        if (info == null)
            return null;
        GlyphImage? made = null;
        if (info->Image.Data != null)
        {
            int width = info->Image.Width, height = info->Image.Height;
            made = new(width, height, new Span<byte>(info->Image.Data, width * height).ToArray(),
                new(info->OffsetX, ascent - info->OffsetY - height, width, height));
        }
        Raylib.UnloadFontData(info, 1);
        return made;
    }

    /// <summary>From the window library's own small letters, for systems without any font.</summary>
    public static unsafe GlyphImage? BuiltIn(int rune, int pixelSize, float advance)
    {
        if (!Raylib.IsWindowReady())
            return null;
        Font font = Raylib.GetFontDefault();
        int index = Raylib.GetGlyphIndex(font, rune);
        Raylib_cs.Image image = font.Glyphs[index].Image;
        if (image.Data == null || image.Width == 0)
            return null;
        Raylib_cs.Image copy = Raylib.ImageCopy(image);
        Raylib.ImageFormat(ref copy, PixelFormat.UncompressedR8G8B8A8);
        byte[] coverage = new byte[copy.Width * copy.Height];
        for (int i = 0; i < coverage.Length; i++)
            coverage[i] = ((byte*)copy.Data)[4 * i + 3];
        float height = pixelSize * 0.9f, width = Math.Min(height * copy.Width / copy.Height, advance * pixelSize);
        var made = new GlyphImage(copy.Width, copy.Height, coverage, new(0, -0.1f * pixelSize, width, height));
        Raylib.UnloadImage(copy);
        return made;
    }
}

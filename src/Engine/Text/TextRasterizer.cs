using System.Text;

namespace Ombrel.Engine;

/// <summary>
/// Measures and rasterises single characters; the first font that has a character draws it. Sizes are the width of
/// a Chinese character. Measures grow evenly with the size, so lay out at the design's size and draw at the screen's.
/// </summary>
public sealed class TextRasterizer : IDisposable
{
    private const int PageSize = 1024, LargestSize = 160;
    private const float Leading = 0.1f;

    private readonly IGraphics _graphics;
    private readonly IReadOnlyList<FontFile> _fonts;
    private readonly Dictionary<(int Rune, int Size), Glyph> _glyphs = [];
    private readonly Dictionary<int, float> _advances = [];
    private readonly List<Texture> _pages = [];
    private int _x, _y, _row;

    internal TextRasterizer(IGraphics graphics, IReadOnlyList<FontFile> fonts)
    {
        _graphics = graphics;
        _fonts = fonts;
        Ascent = (fonts.Count > 0 ? fonts[0].SquareTop : 0.88f) + Leading;
    }

    /// <summary>For a font file; characters that it lacks come from the system's fonts.</summary>
    internal static TextRasterizer? Read(string name, byte[] file) =>
        FontFile.Read(name, file) is { } font ? new(Platform.Graphics, [font, .. SystemFonts.All]) : null;

    /// <summary>Height above the base line, for size 1.</summary>
    public float Ascent { get; }

    /// <summary>From one base line to the next, for size 1.</summary>
    public float LineHeight => 1f + 2 * Leading;

    /// <summary>From this character's pen position to the next one's, for size 1.</summary>
    public float Advance(int rune)
    {
        if (_advances.TryGetValue(rune, out float advance))
            return advance;
        if (FontOf(rune) is { } font)
            advance = font.Advance(rune);
        else
            advance = rune < 0x2E80 ? 0.55f : 1f;
        return _advances[rune] = advance;
    }

    /// <summary>The picture of a character at a size in whole pixels, kept for the next time.</summary>
    public Glyph Get(int rune, int pixelSize)
    {
        pixelSize = Math.Max(1, pixelSize);
        if (_glyphs.TryGetValue((rune, pixelSize), out Glyph glyph))
            return glyph;
        return _glyphs[(rune, pixelSize)] = pixelSize > LargestSize ? Enlarged(rune, pixelSize) : Make(rune, pixelSize);
    }

    /// <summary>Lets go of the characters' pictures. Whoever still writes with it gets new ones.</summary>
    public void Dispose()
    {
        foreach (Texture page in _pages)
            page.Dispose();
        _pages.Clear();
        _glyphs.Clear();
    }

    private FontFile? FontOf(int rune)
    {
        foreach (FontFile font in _fonts)
        {
            if (font.Has(rune))
                return font;
        }
        return null;
    }

    private Glyph Enlarged(int rune, int pixelSize)
    {
        Glyph glyph = Get(rune, LargestSize);
        float factor = (float)pixelSize / LargestSize;
        Rect b = glyph.Bounds;
        return glyph with { Bounds = new(b.X * factor, b.Y * factor, b.Width * factor, b.Height * factor) };
    }

    private Glyph Make(int rune, int pixelSize)
    {
        if (!Rune.IsValid(rune) || Rune.IsWhiteSpace(new Rune(rune)) || Rune.IsControl(new Rune(rune)))
            return default;
        GlyphImage? image = FontOf(rune) is { } font
            ? GlyphImage.Rasterise(font, rune, pixelSize)
            : GlyphImage.BuiltIn(rune, pixelSize, Advance(rune));
        return image is { Width: > 0, Height: > 0 } ? Store(image.Value) : default;
    }

    private Glyph Store(GlyphImage image)
    {
        if (_x + image.Width >= PageSize)
            (_x, _y, _row) = (0, _y + _row + 1, 0);
        if (_pages.Count == 0 || _y + image.Height >= PageSize)
        {
            byte[] blank = new byte[PageSize * PageSize * 4];
            for (int i = 0; i < blank.Length; i += 4)
                blank[i] = blank[i + 1] = blank[i + 2] = 255;
            _pages.Add(_graphics.CreateTexture($"glyphs {_pages.Count + 1}", PageSize, PageSize, blank));
            _x = _y = _row = 0;
        }
        byte[] rgba = new byte[image.Width * image.Height * 4];
        rgba.AsSpan().Fill(255);
        for (int i = 0; i < image.Coverage.Length; i++)
            rgba[4 * i + 3] = image.Coverage[i];
        _pages[^1].Update(_x, _y, image.Width, image.Height, rgba);

        const float unit = 1f / PageSize;
        var uv = new Rect(_x * unit, 1f - (_y + image.Height) * unit, image.Width * unit, image.Height * unit);
        _x += image.Width + 1;
        _row = Math.Max(_row, image.Height);
        return new(_pages[^1], uv, image.Bounds);
    }
}

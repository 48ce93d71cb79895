namespace Ombrel.Engine;

/// <summary>
/// Measures and rasterises single characters; the first font that has a character draws it. Sizes are the width of
/// a Chinese character. Measures grow evenly with the size, so lay out at the design's size and draw at the screen's.
/// </summary>
public sealed class TextRasterizer
{
    /// <summary>Height above the base line, for size 1.</summary>
    public float Ascent => 0.88f; // TODO backend

    /// <summary>Depth below the base line, for size 1; positive.</summary>
    public float Descent => 0.12f; // TODO backend

    /// <summary>From one base line to the next, for size 1.</summary>
    public float LineHeight => 1.2f; // TODO backend

    /// <summary>From this character's pen position to the next one's, for size 1.</summary>
    public float Advance(int rune) => rune < 0x2E80 ? 0.5f : 1f; // TODO backend

    /// <summary>The picture of a character at a size in whole pixels, kept for the next time.</summary>
    public Glyph Get(int rune, int pixelSize) => default; // TODO backend
}

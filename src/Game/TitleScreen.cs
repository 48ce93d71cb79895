/*
 * Draws a centred word as an engine overlay, from Open until Close. Open subscribes Draw and Close
 * removes one subscription, so the two calls must be paired; the background colour stays after
 * Close.
 */
namespace Ombrel.Game;

/// <summary>What stands in the window before a scene is loaded.</summary>
internal static class TitleScreen
{
    private const string Title = "Ombrel";

    public static void Open()
    {
        EngineLoop.Background = Color.FromBytes(24, 30, 44);
        EngineLoop.Overlay += Draw;
    }

    public static void Close() => EngineLoop.Overlay -= Draw;

    private static void Draw()
    {
        var (graphics, text) = (Platform.Graphics, Platform.Text);
        int size = graphics.Width / 8;
        // Measured with the same advances that move the pen below, otherwise the word would be off
        // centre.
        float width = 0f;
        foreach (char letter in Title) width += text.Advance(letter) * size;
        float pen = MathF.Round((graphics.Width - width) / 2), line = MathF.Round(graphics.Height * 0.6f);
        foreach (char letter in Title)
        {
            if (text.Get(letter, size) is { Texture: { } picture } glyph)
                graphics.DrawRect(picture, glyph.Bounds with { X = MathF.Round(pen) + glyph.Bounds.X, Y = line + glyph.Bounds.Y }, glyph.Uv, Color.White.Packed);
            // The pen moves on even when a letter has no picture, which leaves a gap of its width.
            pen += text.Advance(letter) * size;
        }
    }
}

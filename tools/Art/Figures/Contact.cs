/*
 * Draws a contact sheet as a PNG, with a row for each figure and a column for each moment. The
 * cells are drawn in parallel into washes, then painted one after another onto the shared sheet,
 * which is enlarged without smoothing.
 */
using System.Numerics;
using SkiaSharp;

namespace Ombrel.Art.Figures;

/// <summary>Pictures to judge the figures by.</summary>
static class Contact
{
    /// <summary>
    /// Rows alternate between these two camp colours.
    /// </summary>
    private static readonly Vector3[] Camps = [new(0.016f, 0.467f, 0.886f), new(0.957f, 0.122f, 0.161f)];

    /// <summary>A row for each figure: five directions, then moments of its animations.</summary>
    public static void Draw(IReadOnlyList<Figure> figures, string path, float pixelsPerUnit = 64, int zoom = 2)
    {
        (string Name, float T, float Yaw)[] moments =
        [
            ("idle", 0, -90), ("idle", 0, -45), ("idle", 0, 0), ("idle", 0, 45), ("idle", 0, 90), ("run", 0.1f, 0), ("run", 0.35f, -45), ("run", 0.6f, -90),
            ("attack", 0.3f, 0), ("attack", 0.5f, 0), ("attack", 0.62f, 0), ("attack", 0.62f, -90), ("attack", 0.62f, 45), ("skill", 0.4f, -45),
            ("hit", 0, 0), ("die", 0.5f, 0), ("die", 1, 0), ("die", 1, -90),
        ];
        // At 64 pixels per unit a cell is 163 pixels wide.
        int cell = (int)(2.56f * pixelsPerUnit);
        using var sheet = new SKBitmap(cell * moments.Length, cell * figures.Count, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        sheet.Erase(new SKColor(0x7f, 0xa6, 0x57));
        var washes = new Wash[figures.Count * moments.Length];
        // Each worker has its own Brush, because Draw reuses the brush's buffers. Index i belongs
        // to one cell, so no two workers write the same slot.
        Parallel.For(0, washes.Length, () => new Brush(cell, cell), (i, _, brush) =>
        {
            (string name, float t, float yaw) = moments[i % moments.Length];
            // The ground point lies one unit below the middle of the cell, which leaves room above
            // for the body.
            washes[i] = brush.Draw(figures[i / moments.Length].At(name, t), yaw, pixelsPerUnit, new(cell / 2f, cell * 0.5f + pixelsPerUnit));
            return brush;
        }, _ => { });
        for (int i = 0; i < washes.Length; i++)
            washes[i].Paint(sheet, i % moments.Length * cell, i / moments.Length * cell, Camps[i / moments.Length % 2]);
        using SKBitmap large = sheet.Resize(new SKSizeI(sheet.Width * zoom, sheet.Height * zoom), new SKSamplingOptions(SKFilterMode.Nearest));
        using FileStream file = File.Create(path);
        (zoom == 1 ? sheet : large).Encode(file, SKEncodedImageFormat.Png, 100);
    }
}

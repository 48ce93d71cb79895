namespace Ombrel.Art;

static class Packing
{
    private const int Gap = 2;

    /// <summary>Puts pictures on one sheet, highest first in rows.</summary>
    public static (int Width, int Height, (int X, int Y)[] Places) Pack((int Width, int Height)[] sizes)
    {
        long area = 0;
        int widest = 0;
        foreach ((int w, int h) in sizes)
            (area, widest) = (area + (w + Gap) * (h + Gap), int.Max(widest, w));
        int width = int.Max(widest + Gap * 2, ((int)Math.Sqrt(area * 1.04) + 63) / 64 * 64);
        var places = new (int X, int Y)[sizes.Length];
        int x = Gap, y = Gap, row = 0;
        foreach (int i in Enumerable.Range(0, sizes.Length).OrderByDescending(i => sizes[i].Height).ThenBy(i => i))
        {
            if (x + sizes[i].Width + Gap > width)
                (x, y, row) = (Gap, y + row + Gap, 0);
            places[i] = (x, y);
            x += sizes[i].Width + Gap;
            row = int.Max(row, sizes[i].Height);
        }
        return (width, y + row + Gap, places);
    }
}

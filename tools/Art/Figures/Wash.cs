using System.Numerics;
using SkiaSharp;

namespace Ombrel.Art.Figures;

/// <summary>A drawn picture: the colours of its own, the light that falls on camp cloth, cover. Not premultiplied.</summary>
sealed class Wash(int width, int height)
{
    public readonly int Width = width, Height = height;
    public readonly Vector3[] Color = new Vector3[width * height];
    public readonly float[] Camp = new float[width * height], Alpha = new float[width * height];

    public void Set(int x, int y, Vector3 color, float camp, float alpha)
    {
        int at = y * Width + x;
        (Color[at], Camp[at], Alpha[at]) = (color, camp, alpha);
    }

    /// <summary>The smallest area that holds all that is drawn.</summary>
    public (int X, int Y, int Width, int Height) Used()
    {
        int x1 = Width, y1 = Height, x2 = -1, y2 = -1;
        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++)
            {
                if (Alpha[y * Width + x] > 0.012f)
                    (x1, y1, x2, y2) = (int.Min(x1, x), int.Min(y1, y), int.Max(x2, x), int.Max(y2, y));
            }
        }
        return x2 < 0 ? (0, 0, 1, 1) : (x1, y1, x2 - x1 + 1, y2 - y1 + 1);
    }

    /// <summary>The picture as it is stored: camp cloth in magenta light, which the game turns into the camp's colour.</summary>
    public uint Stored(int x, int y)
    {
        int at = y * Width + x;
        Vector3 own = Color[at];
        // Nothing else may be purple.
        own.Y = MathF.Max(own.Y, MathF.Min(own.X, own.Z));
        Vector3 color = Vector3.Clamp(own + new Vector3(Camp[at], 0, Camp[at]), Vector3.Zero, Vector3.One) * 255 + new Vector3(0.5f);
        return (uint)color.X | (uint)color.Y << 8 | (uint)color.Z << 16 | (uint)(Math.Clamp(Alpha[at], 0, 1) * 255 + 0.5f) << 24;
    }

    /// <summary>The picture as a player of one camp sees it.</summary>
    public void Paint(SkiaSharp.SKBitmap on, int left, int top, Vector3 camp)
    {
        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++)
            {
                int at = y * Width + x;
                if (Alpha[at] <= 0 || (uint)(left + x) >= (uint)on.Width || (uint)(top + y) >= (uint)on.Height)
                    continue;
                SKColor below = on.GetPixel(left + x, top + y);
                Vector3 color = Vector3.Clamp(Color[at] + Camp[at] * camp, Vector3.Zero, Vector3.One) * 255;
                var mixed = Vector3.Lerp(new(below.Red, below.Green, below.Blue), color, Alpha[at]);
                on.SetPixel(left + x, top + y, new((byte)mixed.X, (byte)mixed.Y, (byte)mixed.Z, (byte)Math.Max(below.Alpha, Alpha[at] * 255)));
            }
        }
    }
}

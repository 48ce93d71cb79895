/*
 * Keeps a picture as one number per pixel, row by row, with red in the lowest byte, then green,
 * blue and alpha. Set packs a colour of 0 to 1 into it and Color unpacks one for Mix, while Copy
 * moves whole numbers from another canvas.
 */
using System.Numerics;

namespace Ombrel.Art.Ground;

/// <summary>Pixels to be painted one by one.</summary>
sealed class Canvas(int width, int height)
{
    public readonly int Width = width, Height = height;
    public readonly uint[] Pixels = new uint[width * height];

    public void Set(int x, int y, Vector3 color, float alpha = 1)
    {
        color = Vector3.Clamp(color, Vector3.Zero, Vector3.One) * 255 + new Vector3(0.5f);
        Pixels[y * Width + x] = (uint)color.X | (uint)color.Y << 8 | (uint)color.Z << 16 | (uint)(Math.Clamp(alpha, 0, 1) * 255 + 0.5f) << 24;
    }

    public Vector3 Color(int x, int y)
    {
        uint pixel = Pixels[y * Width + x];
        return new Vector3(pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255) / 255;
    }

    public void Mix(int x, int y, Vector3 color, float share)
    {
        // Goes through Set with its default alpha, so a mixed pixel comes out fully covering; a
        // share of zero or less leaves it as it was.
        if (share > 0)
            Set(x, y, Vector3.Lerp(Color(x, y), color, Math.Clamp(share, 0, 1)));
    }

    /// <summary>Copies with its border drawn out, so that neighbours on the sheet don't shine through.</summary>
    public void Copy(Canvas from, int left, int top, int border)
    {
        for (int y = -border; y < from.Height + border; y++)
        {
            for (int x = -border; x < from.Width + border; x++)
                Pixels[(top + y) * Width + left + x] = from.Pixels[Math.Clamp(y, 0, from.Height - 1) * from.Width + Math.Clamp(x, 0, from.Width - 1)];
        }
    }
}

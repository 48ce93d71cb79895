using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>Pixels in memory: red, green, blue, alpha, the uppermost row first.</summary>
public sealed class Picture(int width, int height, byte[] rgba)
{
    public int Width { get; } = width;
    public int Height { get; } = height;
    public byte[] Rgba { get; } = rgba;

    /// <summary>Counted from the upper left.</summary>
    public Color this[int x, int y]
    {
        get
        {
            int at = (y * Width + x) * 4;
            return Color.FromBytes(Rgba[at], Rgba[at + 1], Rgba[at + 2], Rgba[at + 3]);
        }
    }

    /// <summary>One when nothing was drawn.</summary>
    public int CountColors()
    {
        var seen = new HashSet<uint>();
        foreach (uint pixel in MemoryMarshal.Cast<byte, uint>(Rgba))
            seen.Add(pixel);
        return seen.Count;
    }

    /// <summary>Whoever shows the texture sees this picture then. One of another size is left to those who show it.</summary>
    public Texture PutInto(Texture? texture, string name)
    {
        if (texture == null || (texture.Width, texture.Height) != (Width, Height))
            return Platform.Graphics.CreateTexture(name, Width, Height, Rgba);
        texture.Update(0, 0, Width, Height, Rgba);
        return texture;
    }

    /// <summary>Writes a PNG or, for ".jpg" and ".jpeg", a JPEG file; false and a log line when that fails.</summary>
    public bool Save(string path) => PictureFile.Write(this, path);
}

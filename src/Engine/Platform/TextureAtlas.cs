namespace Ombrel.Engine;

/// <summary>Several textures in one, so that what shows them can be drawn at once.</summary>
public static class TextureAtlas
{
    /// <summary>Puts them side by side without gaps. The atlas grows up to the largest size; what doesn't fit then is made smaller.</summary>
    /// <param name="size">Of each side, in pixels.</param>
    /// <param name="places">Where each texture lies, from 0 to 1.</param>
    public static Texture Pack(string name, IReadOnlyList<Texture> textures, int size, int largest, out Rect[] places)
    {
        var pixels = new Rect[textures.Count];
        float scale = 1f;
        while (!Arrange(textures, scale, size, pixels))
        {
            if (size < largest)
                size = Math.Min(size * 2, largest);
            else
                scale *= 0.9f;
        }

        IGraphics graphics = Platform.Graphics;
        Texture atlas = graphics.CreateTarget(name, size, size);
        graphics.SetTarget(atlas);
        graphics.Material = null;
        for (int i = 0; i < pixels.Length; i++)
            graphics.DrawRect(textures[i], pixels[i], Color.White);
        graphics.SetTarget(null);
        places = Array.ConvertAll(pixels, area => new Rect(area.Min / size, area.Size / size));
        return atlas;
    }

    /// <summary>In rows from below, the highest first; false when there is no room for all.</summary>
    private static bool Arrange(IReadOnlyList<Texture> textures, float scale, int size, Rect[] pixels)
    {
        float x = 0f, y = 0f, rowHeight = 0f;
        foreach (int i in Enumerable.Range(0, textures.Count).OrderByDescending(i => textures[i].Height))
        {
            float width = MathF.Max(1f, MathF.Floor(textures[i].Width * scale)), height = MathF.Max(1f, MathF.Floor(textures[i].Height * scale));
            if (x + width > size)
                (x, y, rowHeight) = (0f, y + rowHeight, 0f);
            if (x + width > size || y + height > size)
                return false;
            pixels[i] = new(x, y, width, height);
            (x, rowHeight) = (x + width, MathF.Max(rowHeight, height));
        }
        return true;
    }
}

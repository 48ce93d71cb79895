namespace Ombrel.Gallery;

/// <summary>Shows some kinds of things the engine can do. Tests take its picture and look for them.</summary>
public abstract class GalleryPage
{
    public abstract string Name { get; }

    /// <summary>Builds what the page shows.</summary>
    public abstract void Open();

    /// <summary>Takes all of it away again.</summary>
    public abstract void Close();

    /// <summary>A texture from the colour of each pixel, counted from the upper left.</summary>
    protected static Texture Paint(string name, int width, int height, Func<int, int, Color> color)
    {
        byte[] rgba = new byte[width * height * 4];
        for (int i = 0; i < width * height; i++)
            BitConverter.TryWriteBytes(rgba.AsSpan(i * 4), color(i % width, i / width).Packed);
        return Platform.Graphics.CreateTexture(name, width, height, rgba);
    }
}

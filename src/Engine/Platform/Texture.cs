namespace Ombrel.Engine;

/// <summary>A picture that can be drawn. <see cref="IGraphics"/> makes it; whoever asked for it releases it, or forgets it.</summary>
public abstract class Texture(string name, int width, int height) : IDisposable
{
    public string Name { get; set; } = name;
    public int Width { get; } = width;
    public int Height { get; } = height;

    /// <summary>It can also be drawn into, through <see cref="IGraphics.SetTarget"/>.</summary>
    public bool IsTarget { get; protected init; }

    public bool Released { get; private set; }

    public virtual TextureFilter Filter { get; set; }

    /// <summary>Texture coordinates beyond 0 to 1 repeat the picture instead of its edge.</summary>
    public virtual bool Repeat { get; set; }

    /// <summary>Replaces a part. <paramref name="x"/> and <paramref name="y"/> count from the upper left, as the rows of <paramref name="rgba"/> do.</summary>
    public abstract void Update(int x, int y, int width, int height, ReadOnlySpan<byte> rgba);

    public void Dispose()
    {
        if (Released)
            return;
        Release(); // draws what still waits with it
        Released = true;
        GC.SuppressFinalize(this);
    }

    ~Texture() => Forgotten.Add(this);

    protected abstract void Release();
}

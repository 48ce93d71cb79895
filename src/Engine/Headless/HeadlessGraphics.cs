using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Draws nothing, but remembers the frame's quads when <see cref="Recording"/> is set.</summary>
public sealed class HeadlessGraphics(IWindow window) : IGraphics
{
    public readonly record struct Draw(Texture Texture, Material? Material, Vertex[] Corners);

    /// <summary>Of pictures that could be read. Nobody sees them here, so each is unpacked only once, however often tests load it.</summary>
    private static readonly Dictionary<PictureSource, (int Width, int Height)> Sizes = [];

    private readonly List<Draw> _draws = [];
    private readonly Stack<Rect> _clips = new();
    private Texture? _target;
    private int _masks;

    public bool Recording { get; set; }

    /// <summary>What the current frame drew, in order; corners already in pixels.</summary>
    public IReadOnlyList<Draw> Draws => _draws;

    public int Width => _target?.Width ?? window.Width;
    public int Height => _target?.Height ?? window.Height;
    public Texture White { get; } = new HeadlessTexture("white", 1, 1);
    public Matrix3x2 Transform { get; set; } = Matrix3x2.Identity;
    public Material? Material { get; set; }
    public int QuadCount { get; private set; }

    public Texture CreateTexture(string name, int width, int height, ReadOnlySpan<byte> rgba) => new HeadlessTexture(name, width, height);

    public Texture? LoadTexture(string name, ReadOnlySpan<byte> file)
    {
        var source = new PictureSource(name, file);
        if (Sizes.TryGetValue(source, out (int Width, int Height) size))
            return new HeadlessTexture(name, size.Width, size.Height);
        HeadlessTexture? texture = PictureFile.Read(name, file, (width, height, _) => new HeadlessTexture(name, width, height));
        if (texture != null)
            Sizes.Add(source, (texture.Width, texture.Height));
        return texture;
    }

    public IEnumerator<Task?> Fetch(string name, Func<byte[]> read)
    {
        yield break;
    }

    public Texture CreateTarget(string name, int width, int height) => new HeadlessTexture(name, width, height, true);

    public void BeginFrame(Color background)
    {
        _draws.Clear();
        QuadCount = 0;
        SetTarget(null);
    }

    public void EndFrame() { }

    public void SetTarget(Texture? target)
    {
        _target = target;
        Transform = Matrix3x2.Identity;
        _clips.Clear();
        _masks = 0;
    }

    public void Clear(Color color) { }

    public void DrawQuads(Texture texture, ReadOnlySpan<Vertex> corners)
    {
        QuadCount += corners.Length / 4;
        if (Recording)
            Record(texture, corners.ToArray());
    }

    public void DrawTriangles(Texture texture, ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> indices)
    {
        QuadCount += indices.Length / 3;
        if (!Recording)
            return;
        var used = new Vertex[indices.Length];
        for (int i = 0; i < used.Length; i++)
            used[i] = corners[indices[i]];
        Record(texture, used);
    }

    private void Record(Texture texture, Vertex[] corners)
    {
        for (int i = 0; i < corners.Length; i++)
            corners[i].Position = Vector2.Transform(corners[i].Position, Transform);
        _draws.Add(new(texture, Material, corners));
    }

    public void PushClip(Rect pixels) => _clips.Push(pixels);

    public void PopClip() => _clips.Pop();

    public void PushMask() => _masks++;

    public void UseMask() { }

    public void PopMask()
    {
        if (_masks-- == 0)
            throw new InvalidOperationException("no mask to end");
    }

    public Picture Capture() => new(Width, Height, new byte[Width * Height * 4]);
}

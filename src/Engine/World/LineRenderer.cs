using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A line through points, as wide on the screen from every side.</summary>
public sealed class LineRenderer : Renderer
{
    private Strip.Stop[] stops = [];

    [Stored] private List<Vector3> points = [];

    /// <summary>In world units.</summary>
    [Stored] public float Width { get; set; } = 0.1f;

    [Stored] public Color StartColor { get; set; } = Color.White;

    [Stored] public Color EndColor { get; set; } = Color.White;

    /// <summary>Points of the world; else they move with the object.</summary>
    [Stored] public bool WorldSpace { get; set; } = true;

    /// <summary>Drawn along the line; null is plain colour.</summary>
    [Stored] public Texture? Texture { get; set; }

    /// <summary>World units that the texture covers; 0 stretches it over the whole line.</summary>
    [Stored] public float TextureLength { get; set; }

    /// <summary>Moves the texture along the line, in its own lengths.</summary>
    public float TextureOffset { get; set; }

    /// <summary>New points begin at (0, 0, 0).</summary>
    public int PointCount
    {
        get => points.Count;
        set
        {
            if (value < points.Count) points.RemoveRange(value, points.Count - value);
            while (points.Count < value) points.Add(default);
        }
    }

    public Vector3 GetPoint(int index) => points[index];

    public void SetPoint(int index, Vector3 point) => points[index] = point;

    public override Bounds Bounds
    {
        get
        {
            if (points.Count == 0) return new(Transform.Position, Transform.Position);
            var bounds = new Bounds(InWorld(points[0]), InWorld(points[0]));
            for (int i = 1; i < points.Count; i++) bounds.Encapsulate(InWorld(points[i]));
            return new(bounds.Min - new Vector3(Width), bounds.Max + new Vector3(Width));
        }
    }

    public override void Draw(WorldPainter painter)
    {
        if (points.Count < 2) return;
        if (stops.Length < points.Count) stops = new Strip.Stop[points.Count];
        float length = 0f, total = 0f, width = Width * painter.PixelsPerUnit;
        for (int i = 1; i < points.Count; i++) total += Vector3.Distance(points[i - 1], points[i]);
        float perTexture = TextureLength > 0f ? TextureLength : Math.Max(total, 1e-6f);
        for (int i = 0; i < points.Count; i++)
        {
            if (i > 0) length += Vector3.Distance(points[i - 1], points[i]);
            var color = Color.Lerp(StartColor, EndColor, total > 0f ? length / total : 0f);
            stops[i] = new(painter.ToScreen(InWorld(points[i])), width, (color with { A = color.A * Alpha }).Packed, length / perTexture - TextureOffset);
        }
        Strip.Draw(painter, Texture ?? painter.Graphics.White, SharedMaterial, stops.AsSpan(0, points.Count), Effect);
    }

    private Vector3 InWorld(Vector3 point) => WorldSpace ? point : Transform.TransformPoint(point);
}

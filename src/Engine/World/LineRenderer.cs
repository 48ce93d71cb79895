using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A line through points, as wide on the screen from every side.</summary>
public sealed class LineRenderer : Renderer
{
    private Strip.Stop[] _stops = [];

    [Stored] private List<Vector3> _points = [];

    /// <summary>In world units.</summary>
    [Stored] public float Width { get; set; } = 0.1f;

    /// <summary>Factor on the width.</summary>
    public float WidthMultiplier { get; set; } = 1f;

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
        get => _points.Count;
        set
        {
            if (value < _points.Count)
                _points.RemoveRange(value, _points.Count - value);
            while (_points.Count < value)
                _points.Add(default);
        }
    }

    public Vector3 GetPoint(int index) => _points[index];

    public void SetPoint(int index, Vector3 point) => _points[index] = point;

    public override Bounds Bounds
    {
        get
        {
            if (_points.Count == 0)
                return new(Transform.Position, Transform.Position);
            var bounds = new Bounds(InWorld(_points[0]), InWorld(_points[0]));
            for (int i = 1; i < _points.Count; i++)
                bounds.Encapsulate(InWorld(_points[i]));
            return new(bounds.Min - new Vector3(Width * WidthMultiplier), bounds.Max + new Vector3(Width * WidthMultiplier));
        }
    }

    public override void Draw(WorldPainter painter)
    {
        if (_points.Count < 2)
            return;
        if (_stops.Length < _points.Count)
            _stops = new Strip.Stop[_points.Count];
        float length = 0f, total = 0f, width = Width * WidthMultiplier * painter.PixelsPerUnit;
        for (int i = 1; i < _points.Count; i++)
            total += Vector3.Distance(_points[i - 1], _points[i]);
        float perTexture = TextureLength > 0f ? TextureLength : Math.Max(total, 1e-6f);
        for (int i = 0; i < _points.Count; i++)
        {
            if (i > 0)
                length += Vector3.Distance(_points[i - 1], _points[i]);
            var color = Color.Lerp(StartColor, EndColor, total > 0f ? length / total : 0f);
            _stops[i] = new(painter.ToScreen(InWorld(_points[i])), width, (color with { A = color.A * Alpha }).Packed, length / perTexture - TextureOffset);
        }
        Strip.Draw(painter, Texture ?? painter.Graphics.White, SharedMaterial, _stops.AsSpan(0, _points.Count), Effect);
    }

    private Vector3 InWorld(Vector3 point) => WorldSpace ? point : Transform.TransformPoint(point);
}

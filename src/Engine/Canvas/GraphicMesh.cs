using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// The corners of a graphic in its own rectangle's space, four for each quad: lower left, upper left, upper right,
/// lower right.
/// </summary>
public sealed class GraphicMesh
{
    /// <summary>From this corner on, the texture holds.</summary>
    internal readonly record struct Part(int First, Texture Texture);

    public List<Vertex> Vertices { get; } = [];

    internal List<Part> Parts { get; } = [];

    /// <summary>For the quads that are added from now on; null is plain colour.</summary>
    public Texture? Texture
    {
        get;
        set
        {
            field = value;
            Texture texture = value ?? Platform.Graphics.White;
            if (Parts.Count > 0 && Parts[^1].Texture == texture)
                return;
            if (Parts.Count > 0 && Parts[^1].First == Vertices.Count)
                Parts.RemoveAt(Parts.Count - 1);
            Parts.Add(new(Vertices.Count, texture));
        }
    }

    public void Clear()
    {
        Vertices.Clear();
        Parts.Clear();
        Texture = null;
    }

    public void AddQuad(Rect at, Rect uv, uint color, Vector3 effect = default) => AddQuad(
        new Vertex(at.Min, uv.Min, color, effect),
        new Vertex(new(at.X, at.YMax), new(uv.X, uv.YMax), color, effect),
        new Vertex(at.Max, uv.Max, color, effect),
        new Vertex(new(at.XMax, at.Y), new(uv.XMax, uv.Y), color, effect));

    public void AddQuad(in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        Vertices.Add(a);
        Vertices.Add(b);
        Vertices.Add(c);
        Vertices.Add(d);
    }

    public void AddTriangle(in Vertex a, in Vertex b, in Vertex c) => AddQuad(a, b, c, c);

    /// <summary>Puts moved and recoloured copies of all quads behind the quads that are there.</summary>
    public void AddBehind(ReadOnlySpan<Vector2> offsets, Color color, bool keepAlpha)
    {
        int count = Vertices.Count;
        Part[] parts = Parts.ToArray();
        Vertex[] original = Vertices.ToArray();
        Vertices.Clear();
        Parts.Clear();
        for (int copy = 0; copy <= offsets.Length; copy++)
        {
            foreach (Part part in parts)
                Parts.Add(part with { First = part.First + copy * count });
            bool isOriginal = copy == offsets.Length;
            foreach (Vertex corner in original)
            {
                Vertex changed = corner;
                if (!isOriginal)
                {
                    changed.Position += offsets[copy];
                    float alpha = keepAlpha ? color.A * (corner.Color >> 24) / 255f : color.A;
                    changed.Color = color.WithAlpha(alpha).Packed;
                }
                Vertices.Add(changed);
            }
        }
    }
}

using System.Numerics;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>Draws a mesh at the object's place.</summary>
public sealed class MeshRenderer : Renderer
{
    private Vertex[] _corners = [];

    public Mesh? Mesh { get; set; }

    [Stored] public Texture? Texture { get; set; }

    [Stored] public Color Color { get; set; } = Color.White;

    /// <summary>Never left out, wherever its triangles are.</summary>
    [Stored] public bool AlwaysVisible { get; set; }

    public override Bounds Bounds
    {
        get
        {
            if (AlwaysVisible) return new(new(-1e9f), new(1e9f));
            if (Mesh == null || Mesh.Positions.Count == 0) return new(Transform.Position, Transform.Position);
            var bounds = new Bounds(Mesh.Positions[0], Mesh.Positions[0]);
            foreach (var position in Mesh.Positions) bounds.Encapsulate(position);
            return bounds.Transformed(Transform.LocalToWorld);
        }
    }

    public override void Draw(WorldPainter painter)
    {
        if (Mesh == null || Mesh.Indices.Count == 0) return;
        int count = Mesh.Positions.Count;
        if (_corners.Length < count) _corners = new Vertex[count];
        var toScreen = Transform.LocalToWorld * painter.WorldToScreen;
        var tint = Color with { A = Color.A * Alpha };
        uint plain = tint.Packed;
        for (int i = 0; i < count; i++)
        {
            var place = Vector3.Transform(Mesh.Positions[i], toScreen);
            uint color = Mesh.Colors.Count == 0 ? plain : tint == Color.White ? Mesh.Colors[i] : (Color.FromPacked(Mesh.Colors[i]) * tint).Packed;
            _corners[i] = new(new(place.X, place.Y), Mesh.Uvs.Count == 0 ? default : Mesh.Uvs[i], color, Effect);
        }
        painter.Flush();
        painter.Graphics.Material = SharedMaterial;
        painter.Graphics.DrawTriangles(Texture ?? painter.Graphics.White, _corners.AsSpan(0, count), CollectionsMarshal.AsSpan(Mesh.Indices));
    }
}

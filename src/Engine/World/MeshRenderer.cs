using System.Numerics;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>Draws a mesh at the object's place.</summary>
public class MeshRenderer : Renderer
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
            if (AlwaysVisible)
                return new(new(-1e9f), new(1e9f));
            if (Mesh == null || Mesh.Positions.Count == 0)
                return new(Transform.Position, Transform.Position);
            var bounds = new Bounds(Mesh.Positions[0], Mesh.Positions[0]);
            foreach (Vector3 position in Mesh.Positions)
                bounds.Encapsulate(position);
            return ToWorld(bounds);
        }
    }

    public override void Draw(WorldPainter painter)
    {
        if (Mesh == null || Mesh.Indices.Count == 0)
            return;
        int count = Mesh.Positions.Count;
        if (_corners.Length < count)
            _corners = new Vertex[count];
        PlaceCorners(_corners.AsSpan(0, count), painter.WorldToScreen);
        Color tint = Color with { A = Color.A * Alpha };
        uint plain = tint.Packed;
        for (int i = 0; i < count; i++)
        {
            uint color = Mesh.Colors.Count == 0 ? plain : tint == Color.White ? Mesh.Colors[i] : (Color.FromPacked(Mesh.Colors[i]) * tint).Packed;
            _corners[i] = new(_corners[i].Position, Mesh.Uvs.Count == 0 ? default : Mesh.Uvs[i], color, Effect);
        }
        painter.Flush();
        painter.Graphics.Material = SharedMaterial;
        painter.Graphics.DrawTriangles(Texture ?? painter.Graphics.White, _corners.AsSpan(0, count), CollectionsMarshal.AsSpan(Mesh.Indices));
    }

    /// <summary>The box around the mesh, from where it was modelled to where it is seen.</summary>
    private protected virtual Bounds ToWorld(in Bounds modelled) => modelled.Transformed(Transform.LocalToWorld);

    private protected virtual void PlaceCorners(Span<Vertex> corners, in Matrix4x4 worldToScreen)
    {
        Matrix4x4 toScreen = Transform.LocalToWorld * worldToScreen;
        for (int i = 0; i < corners.Length; i++)
        {
            var place = Vector3.Transform(Mesh!.Positions[i], toScreen);
            corners[i].Position = new(place.X, place.Y);
        }
    }
}

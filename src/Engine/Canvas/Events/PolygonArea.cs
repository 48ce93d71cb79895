using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A polygon in the object's own plane that can be asked for places of the world.</summary>
public sealed class PolygonArea : Component
{
    [Stored] public Vector2[] Points { get; set; } = [];

    /// <summary>By x and y; how deep the place lies doesn't matter.</summary>
    public bool Contains(Vector2 world)
    {
        Matrix4x4 matrix = Transform.LocalToWorld;
        bool inside = false;
        for (int i = 0, before = Points.Length - 1; i < Points.Length; before = i++)
        {
            Vector3 a = Vector3.Transform(new(Points[i], 0), matrix), b = Vector3.Transform(new(Points[before], 0), matrix);
            if (a.Y > world.Y != b.Y > world.Y && world.X < (b.X - a.X) * (world.Y - a.Y) / (b.Y - a.Y) + a.X)
                inside = !inside;
        }
        return inside;
    }
}

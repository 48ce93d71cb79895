using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Triangles made by code. Lists may be changed at any time; the next frame shows it.</summary>
public sealed class Mesh(string name = "")
{
    public string Name { get; } = name;

    public List<Vector3> Positions { get; } = [];

    /// <summary>As many as there are positions; (0, 0) is the texture's lower left.</summary>
    public List<Vector2> Uvs { get; } = [];

    /// <summary>As many as there are positions, or none for white. See <see cref="Color.Packed"/>.</summary>
    public List<uint> Colors { get; } = [];

    /// <summary>Three for each triangle.</summary>
    public List<int> Indices { get; } = [];

    public void Clear()
    {
        Positions.Clear();
        Uvs.Clear();
        Colors.Clear();
        Indices.Clear();
    }
}

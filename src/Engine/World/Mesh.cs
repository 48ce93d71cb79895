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

    /// <summary>As many as there are positions, or none for a mesh that doesn't bend. See <see cref="SkinnedMeshRenderer"/>.</summary>
    public List<BoneWeight> Weights { get; } = [];

    /// <summary>For each bone, from the mesh's space to the bone's own as they were when the mesh was modelled.</summary>
    public List<Matrix4x4> BindPoses { get; } = [];

    /// <summary>Puts another mesh after this one: its triangles are drawn later, its bones counted on.</summary>
    public void Add(Mesh other)
    {
        int corners = Positions.Count, bones = BindPoses.Count;
        Positions.AddRange(other.Positions);
        Indices.AddRange(other.Indices.Select(index => index + corners));
        BindPoses.AddRange(other.BindPoses);
        Add(Uvs, other.Uvs, corners, default);
        Add(Colors, other.Colors, corners, Color.White.Packed);
        Add(Weights, other.Weights.ConvertAll(weight => weight.After(bones)), corners, BoneWeight.None);
    }

    public void Clear()
    {
        Positions.Clear();
        Uvs.Clear();
        Colors.Clear();
        Indices.Clear();
        Weights.Clear();
        BindPoses.Clear();
    }

    /// <summary>Where only one of the meshes has such values, the other gets plain ones.</summary>
    private void Add<T>(List<T> values, List<T> others, int corners, T plain)
    {
        if (values.Count + others.Count == 0)
            return;
        values.AddRange(Enumerable.Repeat(plain, corners - values.Count));
        values.AddRange(others);
        values.AddRange(Enumerable.Repeat(plain, Positions.Count - values.Count));
    }
}

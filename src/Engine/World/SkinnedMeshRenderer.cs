/*
 * Bends a mesh on the CPU by moving its vertices with up to two bones each. PlaceCorners lets the
 * base class place the whole mesh, then moves the weighted vertices again through matrices built
 * by BoneToWorld; ToWorld widens the bounds by the same matrices.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Draws a mesh that bends with its bones.</summary>
public sealed class SkinnedMeshRenderer : MeshRenderer
{
    private Matrix4x4[] _bent = [];

    /// <summary>In the order of the mesh's bind poses. What hangs on a missing one stays as it was modelled.</summary>
    public List<Transform?> Bones { get; set; } = [];

    private protected override Bounds ToWorld(in Bounds modelled)
    {
        // The base box covers vertices without a bone. A blended vertex lies between two bone
        // placements, so a box around the boxes of all bones holds it too.
        Bounds bounds = base.ToWorld(modelled);
        for (int i = 0; i < Mesh!.BindPoses.Count; i++)
            bounds.Encapsulate(modelled.Transformed(BoneToWorld(i)));
        return bounds;
    }

    private protected override void PlaceCorners(Span<Vertex> corners, in Matrix4x4 worldToScreen)
    {
        base.PlaceCorners(corners, worldToScreen);
        int bones = Mesh!.BindPoses.Count;
        // Grows but never shrinks; entries from the bone count on may be stale.
        if (_bent.Length < bones)
            _bent = new Matrix4x4[bones];
        for (int i = 0; i < bones; i++)
            _bent[i] = BoneToWorld(i) * worldToScreen;
        for (int i = 0; i < Mesh.Weights.Count; i++)
        {
            (int first, int second, float share) = Mesh.Weights[i];
            // A negative first bone leaves the vertex where the base placed it.
            if (first < 0)
                continue;
            var place = Vector3.Transform(Mesh.Positions[i], _bent[first]);
            if (share > 0f)
                place = Vector3.Lerp(place, Vector3.Transform(Mesh.Positions[i], _bent[second]), share);
            corners[i].Position = new(place.X, place.Y);
        }
    }

    private Matrix4x4 BoneToWorld(int index) =>
        index < Bones.Count && Bones[index] is { } bone && bone.Alive() ? Mesh!.BindPoses[index] * bone.LocalToWorld : Transform.LocalToWorld;
}

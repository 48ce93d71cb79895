using System.Numerics;

namespace ClientOnly.Tools;

/// <summary>
/// Makes one skinned mesh with one material and one texture of a model's parts, so that it is drawn at once. The model's root
/// shows it; the parts' own objects go. One at a time.
/// </summary>
public static class CombineMesher
{
    private const int ListAtlasSize = 1024, TreeAtlasSize = 128, LargestAtlasSize = 1024;

    private static readonly List<Mesh> combineInstances = [];
    private static readonly List<Vector2[]> uvList = [];
    private static readonly List<Transform?> bones = [];
    private static readonly List<Texture> textures = [];

    /// <summary>Of the given parts, in their order; null when there are fewer than two.</summary>
    /// <param name="transforms">Not needed: the parts keep their bones.</param>
    public static SkinnedMeshRenderer? CombineSkinnedMeshRenderer(Transform root, List<SkinnedMeshRenderer> smrChildren, Transform[] transforms) =>
        smrChildren.Count < 2 ? null : Combine(root, smrChildren, bonesByName: false, ListAtlasSize);

    /// <summary>Of all parts that the model shows, but those named as one to ignore; false when there is nothing to combine.</summary>
    public static bool CombineSkinnedMeshRenderer(Transform root, List<Renderer>? ignore)
    {
        List<SkinnedMeshRenderer> parts = root.SceneObject.GetComponentsInChildren<SkinnedMeshRenderer>();
        if (parts.Count < 2)
            return false;
        parts.RemoveAll(part => ignore != null && Ignore(part.Name, ignore));
        if (parts.Count == 0)
            return false;
        Combine(root, parts, bonesByName: true, TreeAtlasSize);
        return true;
    }

    public static bool Ignore(string target, List<Renderer> ignore) => ignore.Exists(renderer => renderer.Name == target);

    private static SkinnedMeshRenderer Combine(Transform root, List<SkinnedMeshRenderer> parts, bool bonesByName, int atlasSize)
    {
        try
        {
            Material material = parts[0].SharedMaterial is { } shared ? new(shared) : new();
            foreach (SkinnedMeshRenderer part in parts)
            {
                Collect(part);
                if (part.SceneObject != root.SceneObject)
                    part.SceneObject.DestroyNow();
            }
            if (bonesByName)
                FindBones(root.SceneObject.GetComponentsInChildren<Transform>());
            SkinnedMeshRenderer combined = root.SceneObject.GetOrAddComponent<SkinnedMeshRenderer>();
            (combined.Mesh, combined.Bones, combined.SharedMaterial) = (new(root.Name), [.. bones], material);
            combineInstances.ForEach(combined.Mesh.Add);
            combined.Texture = TextureAtlas.Pack(root.Name, textures, atlasSize, LargestAtlasSize, out Rect[] places);
            MoveIntoAtlas(combined.Mesh.Uvs, places);
            return combined;
        }
        finally
        {
            bones.Clear();
            textures.Clear();
            combineInstances.Clear();
            uvList.Clear();
        }
    }

    private static void Collect(SkinnedMeshRenderer part)
    {
        Mesh mesh = part.Mesh ?? new();
        combineInstances.Add(mesh);
        // Each part has its coordinates and its texture, or those of the next ones would be taken for them.
        uvList.Add(mesh.Uvs.Count > 0 ? [.. mesh.Uvs] : new Vector2[mesh.Positions.Count]);
        textures.Add(part.Texture ?? Platform.Graphics.White);
        for (int i = 0; i < mesh.BindPoses.Count; i++)
            bones.Add(part.Bones.ElementAtOrDefault(i));
    }

    /// <summary>The first of each name. A bone without one keeps its place, for the mesh counts them.</summary>
    private static void FindBones(List<Transform> nodes)
    {
        for (int i = 0; i < bones.Count; i++)
        {
            string? name = bones[i]?.Name;
            bones[i] = nodes.Find(node => node.Name == name);
        }
    }

    /// <summary>What would repeat a part's picture shows its edge instead.</summary>
    private static void MoveIntoAtlas(List<Vector2> uvs, Rect[] places)
    {
        uvs.Clear();
        for (int i = 0; i < places.Length; i++)
        {
            foreach (Vector2 uv in uvList[i])
                uvs.Add(places[i].Min + Vector2.Clamp(uv, Vector2.Zero, Vector2.One) * places[i].Size);
        }
    }
}

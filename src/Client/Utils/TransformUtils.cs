using System.Numerics;

/// <summary>Whole trees of scene objects at once, and places on screen, interface and ground turned into one another.</summary>
public static partial class TransformUtils
{
    private static readonly List<ParticleSystem> TempParticles = [];

    public static Transform? FindChild(Transform? node, string name) =>
        !node.Alive() || string.IsNullOrEmpty(name) ? null : SearchChildRecursion(node, name);

    /// <summary>The node itself, then a direct child, then below each child in turn.</summary>
    public static Transform? SearchChildRecursion(Transform node, string name)
    {
        if (node.SceneObject.Name == name)
            return node;
        if (node.Find(name) is { } child)
            return child;
        for (int i = 0; i < node.ChildCount; i++)
        {
            if (FindChild(node.Child(i), name) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>A path with "/" is followed exactly, a single name is searched for.</summary>
    public static T? GetComponent<T>(Transform? node, string path) where T : class
    {
        if (!node.Alive() || string.IsNullOrEmpty(path))
            return null;
        Transform? found = path.Contains('/') ? node.Find(path) : SearchChildRecursion(node, path);
        return found?.SceneObject.GetComponent<T>();
    }

    public static void RemoveAllChildren(Transform? parent, bool immediate)
    {
        if (!parent.Alive())
            return;
        for (int i = parent.ChildCount - 1; i >= 0; i--)
        {
            if (immediate)
                parent.Child(i).SceneObject.DestroyNow();
            else
                parent.Child(i).SceneObject.Destroy();
        }
    }

    public static void ChangeLayer(Transform? root, int layer)
    {
        if (root.Alive())
            root.SceneObject.SetLayerOfTree(layer);
        else
            Log.Error("TransformUtils:ChangeLayer parameter 'root' is null");
    }

    public static void ChangeTransformLayer(Transform? root, string name)
    {
        int layer = SceneLayers.ByName(name);
        if (layer >= 0)
            ChangeLayer(root, layer);
    }

    public static void SetParticleScale(Transform root, float scale)
    {
        FindParticles(root.SceneObject);
        SetParticleScale(TempParticles, scale);
    }

    public static void SetParticleScale(List<ParticleSystem>? particles, float scale)
    {
        if (particles == null)
            return;
        foreach (ParticleSystem system in particles)
            system.Transform.LocalScale *= scale;
    }

    public static void SetParticleLoop(Transform root, bool isLoop)
    {
        FindParticles(root.SceneObject);
        foreach (ParticleSystem system in TempParticles)
            system.Loop = isLoop;
    }

    /// <summary>Starts the particles anew, or lets those that fly run out.</summary>
    public static void SetParticleLoop(SceneObject? root, bool loop)
    {
        if (!root.Alive())
            return;
        FindParticles(root);
        foreach (ParticleSystem system in TempParticles)
        {
            system.Loop = system.Emission = loop;
            if (loop)
                system.Play();
        }
    }

    /// <summary>Turned and scaled as the node, then moved by the node's place in the world.</summary>
    public static Vector3 LocalToWorldPos(Transform trans, Vector3 pos) => trans.TransformVector(pos) + trans.Position;

    public static Vector3 CastTypeFix3ToV3(fix3 value) => new((float)value.x, (float)value.y, (float)value.z);

    private static void FindParticles(SceneObject root)
    {
        TempParticles.Clear();
        root.GetComponentsInChildren(TempParticles);
    }
}

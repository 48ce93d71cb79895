namespace AotCommon;

/// <summary>Finds nodes of a display tree by name, however deep they stand.</summary>
public static class TransformUtils
{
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
}

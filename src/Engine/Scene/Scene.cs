namespace Ombrel.Engine;

/// <summary>A tree of objects that is loaded and unloaded as a whole.</summary>
public sealed class Scene
{
    internal Scene(string name) => Name = name;

    public string Name { get; }

    public bool IsLoaded { get; internal set; } = true;

    internal List<Transform> RootTransforms { get; } = [];

    public int RootCount => RootTransforms.Count;

    public SceneObject Root(int index) => RootTransforms[index].SceneObject;

    /// <summary>By absolute path, or by name wherever it stands; inactive objects too.</summary>
    public SceneObject? Find(string path)
    {
        if (path.StartsWith('/'))
            return FindByPath(path.AsSpan(1));
        foreach (Transform root in RootTransforms)
        {
            if (FindByName(root, path) is { } found)
                return found;
        }
        return null;
    }

    internal void AddRoot(Transform root)
    {
        RootTransforms.Add(root);
        root.SceneObject.MoveToScene(this);
    }

    internal void Unload()
    {
        IsLoaded = false;
        while (RootTransforms.Count > 0)
        {
            Transform root = RootTransforms[^1];
            root.SceneObject.DestroyNow();
            RootTransforms.Remove(root); // one that is being destroyed already stays in the list until that ends
        }
    }

    private SceneObject? FindByPath(ReadOnlySpan<char> path)
    {
        int slash = path.IndexOf('/');
        ReadOnlySpan<char> name = slash < 0 ? path : path[..slash];
        foreach (Transform root in RootTransforms)
        {
            if (!name.SequenceEqual(root.SceneObject.Name))
                continue;
            if (slash < 0)
                return root.SceneObject;
            if (root.Find(path[(slash + 1)..]) is { } found)
                return found.SceneObject;
        }
        return null;
    }

    private static SceneObject? FindByName(Transform node, string name)
    {
        if (node.SceneObject.Name == name)
            return node.SceneObject;
        foreach (Transform child in node.Children)
        {
            if (FindByName(child, name) is { } found)
                return found;
        }
        return null;
    }
}

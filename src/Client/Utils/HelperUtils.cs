/// <summary>Two small questions that scripts ask.</summary>
public static class HelperUtils
{
    /// <summary>The names from the panel around the object down to it.</summary>
    public static string GetFullPath(SceneObject obj)
    {
        string path = obj.Name;
        for (Transform node = obj.Transform; node.Parent is { } parent && node.GetComponent<UiPanel>() == null; node = parent)
            path = parent.SceneObject.Name + "/" + path;
        return path;
    }

    /// <summary>Whether both are written alike.</summary>
    public static bool CellIsEqual(object? a, object? b) => a == null || b == null ? a == b : a.ToString() == b.ToString();
}

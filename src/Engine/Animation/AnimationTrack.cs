namespace Ombrel.Engine;

/// <summary>One property that a clip changes.</summary>
/// <param name="path">From the animator's object; "" is that object.</param>
/// <param name="property">Component and property, with a part where only that is meant: "SpriteRenderer.Color.A".</param>
public abstract class AnimationTrack(string path, string property)
{
    public string Path { get; } = path;

    public string Property { get; } = property;

    /// <summary>In seconds.</summary>
    public abstract float Length { get; }

    /// <summary>What writes this track's values on one object; null and a log line when the object has no such property.</summary>
    internal abstract TrackPlayer? Bind(Transform root);

    private protected Component? FindTarget(Transform root, out string member)
    {
        int dot = Property.IndexOf('.');
        member = Property[(dot + 1)..];
        string typeName = dot < 0 ? "" : Property[..dot];
        if (root.Find(Path) is { } node)
        {
            foreach (Component component in node.SceneObject.Components)
            {
                for (Type? type = component.GetType(); type != typeof(EngineObject); type = type!.BaseType)
                {
                    if (type!.Name == typeName)
                        return component;
                }
            }
        }
        Log.Error($"{root.SceneObject.Path} has no {typeName} at \"{Path}\" for an animation");
        return null;
    }
}

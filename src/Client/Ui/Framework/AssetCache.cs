namespace ClientOnly.UI;

/// <summary>An asset that parts of the interface show.</summary>
public sealed class AssetCache<T> where T : class
{
    /// <summary>The path by which it was asked for.</summary>
    public string Name { get; set; } = "";

    public T? Asset { get; set; }
}

namespace ClientOnly.UI;

/// <summary>A kind of item of a list. Its name is that of its object, which itself is never seen.</summary>
public sealed class ListTemplate
{
    public SceneObject? Item;

    /// <summary>Room to the next item.</summary>
    public float Padding;

    public string Name => Item.Alive() ? Item.Name : "";
}

namespace ClientOnly.UI;

/// <summary>An object that shows one item of a list at a time.</summary>
public sealed class ListViewItem(SceneObject made, ListTemplate template)
{
    public int ItemIndex { get; internal set; }

    public string ItemPrefabName => template.Name;

    public RectTransform CachedRectTransform { get; } = (RectTransform)made.Transform;

    public UiItemCell? Cell { get; } = made.GetComponent<UiItemCell>();

    /// <summary>From the line of the view that items snap to.</summary>
    public float DistanceWithViewPortSnapCenter { get; internal set; }

    internal ListTemplate Template => template;
}

/*
 * Treats canvases, renderers and sorting groups as one kind of thing with a sorting order. Below
 * finds them under a root and wraps them, Order reads the number, and Sort writes number and layer
 * through the same choice by type. A further kind of component has to be added to all three.
 */
namespace ClientOnly.UI;

/// <summary>Canvases, renderers and sorting groups alike: what has a sorting order of its own.</summary>
internal readonly record struct SortedItem(Component Item)
{
    /// <summary>
    /// Any other component, or a default item without one, reads as 0, and Sort leaves it as it is.
    /// </summary>
    public int Order => Item switch
    {
        Canvas canvas => canvas.SortingOrder,
        Renderer renderer => renderer.SortingOrder,
        SortingGroup group => group.SortingOrder,
        _ => 0,
    };

    public static IEnumerable<SortedItem> Below(SceneObject root) =>
        from item in root.GetComponentsInChildren<Component>(includeInactive: true)
        where item is Canvas or Renderer or SortingGroup
        select new SortedItem(item);

    public void Sort(int order, string layer)
    {
        switch (Item)
        {
            case Canvas canvas:
                (canvas.SortingOrder, canvas.SortingLayerName) = (order, layer);
                break;
            case Renderer renderer:
                (renderer.SortingOrder, renderer.SortingLayerName) = (order, layer);
                break;
            case SortingGroup group:
                (group.SortingOrder, group.SortingLayerName) = (order, layer);
                break;
        }
    }
}

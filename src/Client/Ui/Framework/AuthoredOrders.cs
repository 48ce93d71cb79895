namespace ClientOnly.UI;

/// <summary>
/// The sorting orders that the parts of a template were made with, so that they can be shown at any panel's depth. Parts of
/// one name share the first one's.
/// </summary>
internal sealed class AuthoredOrders(bool withGroups)
{
    private readonly Dictionary<string, int> _canvases = [], _renderers = [];

    public void Record(SceneObject root)
    {
        // A group takes the order of a renderer that has its name.
        foreach (SortedItem item in SortedItem.Below(root).OrderBy(static item => item.Item is SortingGroup))
        {
            if (withGroups || item.Item is not SortingGroup)
                OrdersOf(item).TryAdd(item.Item.Name, item.Order);
        }
    }

    public void Apply(SceneObject root, int baseDepth, string layerName)
    {
        foreach (SortedItem item in SortedItem.Below(root))
        {
            if (OrdersOf(item).TryGetValue(item.Item.Name, out int order))
                item.Sort(baseDepth + order, layerName);
        }
    }

    private Dictionary<string, int> OrdersOf(SortedItem item) => item.Item is Canvas ? _canvases : _renderers;
}

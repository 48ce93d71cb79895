namespace CSCommon.Utilities;

/// <summary>
/// Finds the items near a place. Query results come in an order that depends only on what was inserted and moved,
/// and stand in a list that the next query refills.
/// </summary>
public class QuadTree<T> where T : class, IBounds
{
    private readonly QuadTreeNode<T> _root;
    private readonly RectFix _bounds;
    private readonly fix _minArea;

    public QuadTree(RectFix bounds)
    {
        _bounds = bounds;
        _minArea = GetMinArea(bounds.size);
        _root = new QuadTreeNode<T>(bounds, bounds, _minArea, null);
    }

    public RectFix Bounds => _bounds;

    public fix MinArea => _minArea;

    public List<T> AllContents => _root.AllContents;

    public void Insert(T item) => _root.Insert(item);

    public List<T> Query(RectFix queryArea) => _root.Query(queryArea);

    public void Clear() => _root.Clear();

    private static fix GetMinArea(fix2 size)
    {
        fix longer = fixMath.max(size.x, size.y);
        if (longer < 64)
            return 128;
        return longer < 128 ? 256 : 512;
    }
}

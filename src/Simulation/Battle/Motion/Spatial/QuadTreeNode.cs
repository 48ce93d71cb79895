/*
 * Stores items in a tree of rectangles, each split into quarters, so that a query can pass over
 * whole regions. Insert descends to the deepest node that wholly holds the item's bounds, making
 * child nodes on the way; an item lying across a split stays in the node above it. The item's
 * Parent then names its holder, and RemoveChild and UpdateItemsParent must be called on that node,
 * because they search only its own list. Queries walk down from the node they are called on, its
 * own items before those of its children.
 */
namespace CSCommon.Utilities;

public class QuadTreeNode<T> where T : class, IBounds
{
    private readonly RectFix _rootBounds;
    private readonly RectFix _bounds;
    /// <summary>
    /// Removal keeps the order of the remaining items, and query results follow that order.
    /// </summary>
    private readonly List<T> _contents = [];
    private readonly List<QuadTreeNode<T>> _subNodes = new(4);
    /// <summary>
    /// Reused by each call of AllContents on this node, so a caller's earlier list changes with it.
    /// </summary>
    private readonly List<T> _allContents = [];
    private readonly List<T> _queryResult = [];
    private readonly fix _minArea;
    private readonly QuadTreeNode<T> _parent;
    private readonly bool _isMinNode;

    public QuadTreeNode(RectFix rootBounds, RectFix bounds, fix minArea, QuadTreeNode<T>? parent)
    {
        _rootBounds = rootBounds;
        _bounds = bounds;
        _minArea = minArea;
        // The root is its own parent, which is how the climb in UpdateItemsParent knows where to
        // stop.
        _parent = parent ?? this;
        // A node this small is never split. With a 64 by 64 root and a minimum of 256, areas run
        // 4096, 1024, 256, so the 16 by 16 nodes are the last.
        _isMinNode = bounds.width * bounds.height <= minArea;
    }

    public RectFix Bounds => _bounds;

    /// <summary>Items of this node and of all nodes below it.</summary>
    public int Count
    {
        get
        {
            int count = _contents.Count;
            foreach (QuadTreeNode<T> node in _subNodes)
                count += node.Count;
            return count;
        }
    }

    public List<T> AllContents => GetAllContents();

    private List<T> GetAllContents()
    {
        _allContents.Clear();
        GetAllContentsInternal(_allContents);
        return _allContents;
    }

    private void GetAllContentsInternal(List<T> resultList)
    {
        resultList.AddRange(_contents);
        foreach (QuadTreeNode<T> node in _subNodes)
            node.GetAllContentsInternal(resultList);
    }

    /// <summary>
    /// Empties the lists but keeps the child nodes, so later inserts need not build them again.
    /// </summary>
    public void Clear()
    {
        _contents.Clear();
        foreach (QuadTreeNode<T> node in _subNodes)
            node.Clear();
    }

    public List<T> Query(RectFix queryArea)
    {
        _queryResult.Clear();
        QueryInternal(_queryResult, queryArea);
        return _queryResult;
    }

    private void QueryInternal(List<T> resultList, in RectFix queryArea)
    {
        foreach (T item in _contents)
        {
            if (item.Bounds.Overlaps(queryArea))
                resultList.Add(item);
        }

        foreach (QuadTreeNode<T> node in _subNodes)
        {
            // The area lies wholly in this child, so its siblings are not visited.
            if (IsRectAContainsRectB(node._bounds, queryArea))
            {
                node.QueryInternal(resultList, queryArea);
                break;
            }
            // A child wholly inside the area gives up its whole subtree without a test of each
            // item.
            if (IsRectAContainsRectB(queryArea, node._bounds))
                node.GetAllContentsInternal(resultList);
            else if (queryArea.Overlaps(node._bounds))
                node.QueryInternal(resultList, queryArea);
        }
    }

    /// <summary>An item that does not lie wholly in the node is not stored at all.</summary>
    public void Insert(T item)
    {
        RectFix bounds = item.Bounds;
        if (!IsRectAContainsRectB(_bounds, bounds))
            return;

        if (_subNodes.Count == 0)
            CreateSubNodes();
        // No child fits when the item crosses a split or this is a minimum node; the item then
        // stays here.
        if (SubNodeFor(bounds) is { } node)
        {
            node.Insert(item);
            return;
        }
        Take(item);
    }

    public void RemoveChild(T item)
    {
        if (_contents.Remove(item))
            item.Parent = null;
        else
            Log.Error($"删除对象失败, tree: {_bounds} item: {item.Bounds}");
    }

    /// <summary>Files an item of this node anew after it moved. One that left the map stays where it is.</summary>
    public void UpdateItemsParent(T item)
    {
        RectFix bounds = item.Bounds;
        if (IsOutOfTree(bounds))
            return;

        if (!IsRectAContainsRectB(_bounds, bounds))
        {
            // Must come before the new insert, or the item would be listed twice.
            _contents.Remove(item);
            QuadTreeNode<T> node = _parent;
            // Climbs to the first ancestor that holds the new bounds, or to the root; Insert then
            // goes down as far as the item fits.
            while (node._parent != node && !IsRectAContainsRectB(node._bounds, bounds))
                node = node._parent;
            node.Insert(item);
            return;
        }

        if (_isMinNode)
            return;
        if (_subNodes.Count == 0)
            CreateSubNodes();

        // One level a time: deeper nodes follow with the next moves.
        if (SubNodeFor(bounds) is { } child)
        {
            _contents.Remove(item);
            child.Take(item);
        }
    }

    private void Take(T item)
    {
        item.Parent = this;
        _contents.Add(item);
    }

    private QuadTreeNode<T>? SubNodeFor(in RectFix bounds)
    {
        foreach (QuadTreeNode<T> node in _subNodes)
        {
            if (IsRectAContainsRectB(node._bounds, bounds))
                return node;
        }
        return null;
    }

    /// <summary>
    /// Shared edges count as inside, so an item exactly as large as a node fits it.
    /// </summary>
    private static bool IsRectAContainsRectB(in RectFix a, in RectFix b) =>
        b.x >= a.x && a.XMax >= b.XMax && b.y >= a.y && a.YMax >= b.YMax;

    // Bottom left, top left, top right, bottom right: queries answer in this order.
    private void CreateSubNodes()
    {
        if (_isMinNode)
            return;
        fix width = _bounds.width / fix.Two;
        fix height = _bounds.height / fix.Two;
        AddSubNode(_bounds.x, _bounds.y);
        AddSubNode(_bounds.x, _bounds.y + height);
        AddSubNode(_bounds.x + width, _bounds.y + height);
        AddSubNode(_bounds.x + width, _bounds.y);

        void AddSubNode(fix x, fix y) =>
            _subNodes.Add(new QuadTreeNode<T>(_rootBounds, new RectFix(x, y, width, height), _minArea, this));
    }

    // A tree begins at the origin of the map.
    private bool IsOutOfTree(in RectFix input) =>
        input.x < fix.Zero || input.XMax > _rootBounds.width || input.y < fix.Zero || input.YMax > _rootBounds.height;
}

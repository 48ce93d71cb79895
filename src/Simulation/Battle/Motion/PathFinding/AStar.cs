namespace Assets.PathFinding;

/// <summary>Finds ways over the cells of the current map, and knows which cells are built over.</summary>
public partial class AStar
{
    /// <summary>How far from a blocked target a free cell is looked for.</summary>
    private const int NearestReach = 10;

    private PathGrid? _grid;

    /// <summary>Whether the current map has path cells.</summary>
    public bool IsInit => _grid != null;

    /// <summary>Makes a map's cells the current ones; a map without them leaves none.</summary>
    public void Parse(MapData mapData) => _grid = mapData.PathGrid;

    public Node? GetNode(fix2 position) => _grid?.GetNode(position.x, position.y);

    public Node? GetNode(fix x, fix y) => _grid?.GetNode(x, y);

    public Node? GetNode(int row, int col) => _grid?.GetNode(row, col);

    public bool IsWalkable(fix2 position, bool ignoreDynamicBlock) =>
        _grid == null || (GetNode(position)?.IsWalkable(ignoreDynamicBlock) ?? false);

    /// <summary>Looks along the eight directions only, nearest first.</summary>
    public Node? GetNearestWalkableNode(fix2 target)
    {
        Node? node = GetNode(target);
        if (node == null || node.IsWalkable(false))
            return node;

        for (int distance = 1; distance <= NearestReach; distance++)
        {
            foreach (Vector2Int step in PathGrid.Direction)
            {
                Node? near = GetNode(node.Row + distance * step.y, node.Col + distance * step.x);
                if (near != null && near.IsWalkable(false))
                    return near;
            }
        }
        return null;
    }

    public fix2 GetNearestWalkablePos(fix2 target) => GetNearestWalkableNode(target)?.Position ?? target;

    /// <summary>
    /// Fills <paramref name="outPath"/> with the middles of the cells after the start; it ends on the exact target, or
    /// in the nearest free cell when the target is blocked.
    /// </summary>
    public bool FindPath(fix2 current, fix2 target, List<fix2> outPath)
    {
        outPath.Clear();
        Node? startNode = GetNode(current);
        Node? targetNode = GetNearestWalkableNode(target);
        if (startNode == null || targetNode == null)
            return false;
        if (startNode == targetNode)
        {
            outPath.Add(targetNode.Position);
            return true;
        }
        if (!_grid!.FindWayBack(startNode, targetNode, outPath))
            return false;
        if (GetNode(target)!.IsWalkable(false))
            outPath[0] = target;
        outPath.Reverse();
        return true;
    }

    /// <summary>Blocks the cells that a circle on the ground touches.</summary>
    public void AddObstruct(fix3 position, fix radius)
    {
        if (_grid == null)
            return;
        fix2 center = new(position.x, position.z);
        fix size = _grid.GridSize;
        _grid.SetBlocked(center, radius, true,
            fix.FloorToInt((center.y - radius) / size), fix.FloorToInt((center.y + radius) / size),
            fix.FloorToInt((center.x - radius) / size), fix.FloorToInt((center.x + radius) / size));
    }

    /// <summary>Frees the cells that a circle touches, also those that another circle still covers.</summary>
    public void RemoveObstruct(fix3 position, fix radius)
    {
        if (_grid == null)
            return;
        fix2 center = new(position.x, position.z);
        fix size = _grid.GridSize;
        _grid.SetBlocked(center, radius, false,
            Floor((center.y - radius) / size), Floor((center.y + radius) / size),
            Floor((center.x - radius) / size), Floor((center.x + radius) / size));

        // Freeing counts in single precision, blocking does not.
        static int Floor(fix value) => (int)float.Floor((float)value);
    }

    public bool IsCircleIntersectGrid(fix2 center, fix radius, Node node) => _grid != null && _grid.Touches(center, radius, node);

    public void ClearAllDynamicObstructs() => _grid?.ClearDynamicBlocks();

    public void Clear() => ClearAllDynamicObstructs();
}

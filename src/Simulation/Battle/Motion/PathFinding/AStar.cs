using CSCommon.Map;

namespace Assets.PathFinding;

/// <summary>
/// Finds ways over the current map's cells. Every client must find the same one, so the order of steps, the costs
/// and the choice between equal costs are fixed.
/// </summary>
public partial class AStar
{
    private const int StraightValue = 10;
    private const int DiagonalValue = 14;

    /// <summary>How far from a blocked target a free cell is looked for.</summary>
    private const int NearestReach = 10;

    private static AStar? instance;

    /// <summary>A heap by cost; its first entry is a placeholder.</summary>
    private readonly List<Node> openList = [];
    private PathGrid? grid;
    private uint closedNum;
    private uint openNum;

    public static AStar Instance => instance ??= new AStar();

    /// <summary>Whether the current map has path cells.</summary>
    public bool IsInit => grid != null;

    /// <summary>Makes a map's cells the current ones; a map without them leaves none.</summary>
    public void Parse(MapData mapData) => grid = mapData.PathGrid;

    public Node? GetNode(fix2 position) => grid?.GetNode(position.x, position.y);

    public Node? GetNode(fix x, fix y) => grid?.GetNode(x, y);

    public Node? GetNode(int row, int col) => grid?.GetNode(row, col);

    public bool IsWalkable(fix2 position, bool ignoreDynamicBlock) =>
        grid == null || (GetNode(position)?.IsWalkable(ignoreDynamicBlock) ?? false);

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
        if (!Search(startNode, targetNode))
            return false;

        for (Node node = targetNode; node != startNode; node = node.Parent!)
            outPath.Add(node.Position);
        if (GetNode(target)!.IsWalkable(false))
            outPath[0] = target;
        outPath.Reverse();
        return true;
    }

    private bool Search(Node startNode, Node targetNode)
    {
        // New marks make all cells fresh: even ones for closed cells, odd ones for open cells.
        closedNum += 2;
        openNum = closedNum + 1;
        openList.Clear();
        openList.Add(null!);

        startNode.G = 0;
        startNode.F = startNode.H = Estimate(startNode, targetNode);
        Append(startNode);
        while (openList.Count > 1)
        {
            Node node = openList[1];
            if (node == targetNode)
                return true;
            RemoveFirst();
            node.CheckNum = closedNum;
            Expand(node, targetNode);
        }
        return false;
    }

    private static int Estimate(Node node, Node targetNode) =>
        (int.Abs(targetNode.Row - node.Row) + int.Abs(targetNode.Col - node.Col)) * StraightValue;

    private void Expand(Node node, Node targetNode)
    {
        bool built = grid!.HasDynamicBlock;
        foreach (Node next in node.Sibling)
        {
            if (next.CheckNum == closedNum || (built && (next.IsDynamicBlocked() || grid.CutsCorner(node, next, false))))
                continue;

            int g = node.G + (next.Row == node.Row || next.Col == node.Col ? StraightValue : DiagonalValue);
            int h = Estimate(next, targetNode);
            bool isOpen = next.CheckNum == openNum;
            // Of two equal ways the one found first stays.
            if (isOpen && g + h >= next.F)
                continue;

            next.Parent = node;
            next.G = g;
            next.H = h;
            next.F = g + h;
            if (isOpen)
            {
                SiftUp(next.OpenIndex);
            }
            else
            {
                next.CheckNum = openNum;
                Append(next);
            }
        }
    }

    private void Append(Node node)
    {
        openList.Add(node);
        SiftUp(openList.Count - 1);
    }

    private void SiftUp(int index)
    {
        Node node = openList[index];
        while (index > 1 && node.F < openList[index / 2].F)
        {
            Place(openList[index / 2], index);
            index /= 2;
        }
        Place(node, index);
    }

    private void RemoveFirst()
    {
        int count = openList.Count - 1;
        Node node = openList[count];
        openList.RemoveAt(count);
        if (count == 1)
            return;

        int index = 1;
        while (2 * index < count)
        {
            // The right one of two equal children comes up.
            int child = 2 * index;
            if (child + 1 < count && openList[child].F >= openList[child + 1].F)
                child++;
            if (openList[child].F >= node.F)
                break;
            Place(openList[child], index);
            index = child;
        }
        Place(node, index);
    }

    private void Place(Node node, int index)
    {
        openList[index] = node;
        node.OpenIndex = index;
    }

    /// <summary>Blocks the cells that a circle on the ground touches.</summary>
    public void AddObstruct(fix3 position, fix radius)
    {
        if (grid == null)
            return;
        grid.HasDynamicBlock = true;
        fix2 center = new(position.x, position.z);
        SetBlocked(center, radius, true,
            fix.FloorToInt((center.y - radius) / grid.GridSize), fix.FloorToInt((center.y + radius) / grid.GridSize),
            fix.FloorToInt((center.x - radius) / grid.GridSize), fix.FloorToInt((center.x + radius) / grid.GridSize));
    }

    /// <summary>Frees the cells that a circle touches, also those that another circle still covers.</summary>
    public void RemoveObstruct(fix3 position, fix radius)
    {
        if (grid == null)
            return;
        fix2 center = new(position.x, position.z);
        SetBlocked(center, radius, false,
            Floor((center.y - radius) / grid.GridSize), Floor((center.y + radius) / grid.GridSize),
            Floor((center.x - radius) / grid.GridSize), Floor((center.x + radius) / grid.GridSize));

        static int Floor(fix value) => (int)float.Floor((float)value);
    }

    private void SetBlocked(fix2 center, fix radius, bool blocked, int firstRow, int lastRow, int firstCol, int lastCol)
    {
        lastRow = int.Min(lastRow, grid!.RowCount - 1);
        lastCol = int.Min(lastCol, grid.ColCount - 1);
        for (int row = int.Max(0, firstRow); row <= lastRow; row++)
        {
            for (int col = int.Max(0, firstCol); col <= lastCol; col++)
            {
                Node node = grid.GetNode(row, col)!;
                if (IsCircleIntersectGrid(center, radius, node))
                    node.SetDynamicBlocked(blocked);
            }
        }
    }

    /// <summary>Touching at one point counts.</summary>
    public bool IsCircleIntersectGrid(fix2 center, fix radius, Node node)
    {
        fix dx = center.x - Nearest(center.x, node.Col * grid!.GridSize, grid.GridSize);
        fix dy = center.y - Nearest(center.y, node.Row * grid.GridSize, grid.GridSize);
        return radius * radius >= dx * dx + dy * dy;

        // The nearest point of the cell is found in single precision.
        static fix Nearest(fix value, fix start, fix size) => float.Max((float)start, float.Min((float)value, (float)(start + size)));
    }

    public void ClearAllDynamicObstructs() => grid?.ClearDynamicBlocks();

    public void Clear() => ClearAllDynamicObstructs();
}

namespace Assets.PathFinding;

/// <summary>The path cells of one map. Rows run along z, columns along x.</summary>
public class PathGrid
{
    /// <summary>The eight steps as (column, row), in the order in which searches try them.</summary>
    internal static readonly Vector2Int[] Direction =
        [new(0, -1), new(1, -1), new(1, 0), new(1, 1), new(0, 1), new(-1, 1), new(-1, 0), new(-1, -1)];

    public readonly fix GridSize;
    public readonly int RowCount;
    public readonly int ColCount;

    private readonly Node[] _nodes;

    /// <summary>For each cell the steps that lead on from it now, one bit a direction.</summary>
    private readonly byte[] _steps;

    private readonly PathSearch _search;
    private bool _hasDynamicBlock;

    public PathGrid(MapData mapData)
    {
        GridSize = mapData.GridSize;
        // Single precision belongs to the rules here: it decides about a last, partial cell.
        RowCount = int.Max(0, (int)float.Ceiling((float)(mapData.Size.y / GridSize)));
        ColCount = int.Max(0, (int)float.Ceiling((float)(mapData.Size.x / GridSize)));

        string text = mapData.GridData;
        _nodes = new Node[RowCount * ColCount];
        if (text.Length < _nodes.Length)
            Log.Error($"Map {mapData.Id}: {_nodes.Length} path cells expected, {text.Length} given; the others are blocked");

        fix half = GridSize * fix.Half;
        for (int i = 0; i < _nodes.Length; i++)
        {
            int row = i / ColCount;
            int col = i % ColCount;
            uint mask = i < text.Length ? (uint)(text[i] - '0') : Node.Mask.None;
            _nodes[i] = new Node(row, col, col * GridSize + half, row * GridSize + half, mask);
        }
        _steps = new byte[_nodes.Length];
        UpdateSteps(0, RowCount - 1, 0, ColCount - 1);
        _search = new PathSearch(ColCount, _steps);
    }

    public Node? GetNode(int row, int col) =>
        (uint)row < (uint)RowCount && (uint)col < (uint)ColCount ? _nodes[row * ColCount + col] : null;

    // The quotient passes through single precision: a point just below a border may count to the next cell.
    public Node? GetNode(fix x, fix y) =>
        GetNode((int)float.Floor((float)(y / GridSize)), (int)float.Floor((float)(x / GridSize)));

    /// <summary>Lists the middles of the cells on the way, from the target back to the one after the start.</summary>
    internal bool FindWayBack(Node start, Node target, List<fix2> way)
    {
        int startCell = start.Row * ColCount + start.Col;
        int cell = target.Row * ColCount + target.Col;
        if (!_search.Find(startCell, cell))
            return false;
        for (; cell != startCell; cell = _search.ParentOf(cell))
            way.Add(_nodes[cell].Position);
        return true;
    }

    /// <summary>Blocks or frees the cells of a range that a circle touches.</summary>
    internal void SetBlocked(fix2 center, fix radius, bool blocked, int firstRow, int lastRow, int firstCol, int lastCol)
    {
        _hasDynamicBlock |= blocked;
        firstRow = int.Max(0, firstRow);
        firstCol = int.Max(0, firstCol);
        lastRow = int.Min(lastRow, RowCount - 1);
        lastCol = int.Min(lastCol, ColCount - 1);
        for (int row = firstRow; row <= lastRow; row++)
        {
            for (int col = firstCol; col <= lastCol; col++)
            {
                Node node = _nodes[row * ColCount + col];
                if (Touches(center, radius, node))
                    node.SetDynamicBlocked(blocked);
            }
        }
        UpdateSteps(
            int.Max(0, firstRow - 1), int.Min(lastRow + 1, RowCount - 1),
            int.Max(0, firstCol - 1), int.Min(lastCol + 1, ColCount - 1));
    }

    /// <summary>Touching at one point counts.</summary>
    internal bool Touches(fix2 center, fix radius, Node node)
    {
        fix dx = center.x - Nearest(center.x, node.Col * GridSize, GridSize);
        fix dy = center.y - Nearest(center.y, node.Row * GridSize, GridSize);
        return radius * radius >= dx * dx + dy * dy;

        // The nearest point of the cell is found in single precision.
        static fix Nearest(fix value, fix start, fix size) =>
            float.Max((float)start, float.Min((float)value, (float)(start + size)));
    }

    internal void ClearDynamicBlocks()
    {
        if (!_hasDynamicBlock)
            return;
        foreach (Node node in _nodes)
            node.SetDynamicBlocked(false);
        _hasDynamicBlock = false;
        UpdateSteps(0, RowCount - 1, 0, ColCount - 1);
    }

    private void UpdateSteps(int firstRow, int lastRow, int firstCol, int lastCol)
    {
        for (int row = firstRow; row <= lastRow; row++)
        {
            for (int col = firstCol; col <= lastCol; col++)
                _steps[row * ColCount + col] = StepsFrom(row, col);
        }
    }

    // A diagonal step needs both cells beside it free.
    private byte StepsFrom(int row, int col)
    {
        int steps = 0;
        for (int i = 0; i < Direction.Length; i++)
        {
            Vector2Int step = Direction[i];
            bool isDiagonal = step.x != 0 && step.y != 0;
            if (IsFree(row + step.y, col + step.x)
                && (!isDiagonal || (IsFree(row, col + step.x) && IsFree(row + step.y, col))))
            {
                steps |= 1 << i;
            }
        }
        return (byte)steps;
    }

    private bool IsFree(int row, int col) => GetNode(row, col) is { } node && node.IsWalkable(false);
}

using CSCommon.Map;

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

    /// <summary>Whether something may have been built on the map.</summary>
    internal bool HasDynamicBlock;

    private readonly Node[] _nodes;

    public PathGrid(MapData mapData)
    {
        GridSize = mapData.GridSize;
        // Single precision belongs to the rules here: it decides about a last, partial cell.
        RowCount = int.Max(0, (int)float.Ceiling((float)(mapData.Size.y / GridSize)));
        ColCount = int.Max(0, (int)float.Ceiling((float)(mapData.Size.x / GridSize)));

        string text = mapData.GridData;
        _nodes = new Node[RowCount * ColCount];
        if (text.Length < _nodes.Length)
            Log.Error($"Map {mapData.Id}: {_nodes.Length} grid cells expected, {text.Length} given; the others are blocked");

        fix half = GridSize * fix.Half;
        for (int i = 0; i < _nodes.Length; i++)
        {
            int row = i / ColCount;
            int col = i % ColCount;
            uint mask = i < text.Length ? (uint)(text[i] - '0') : Node.Mask.None;
            _nodes[i] = new Node(row, col, col * GridSize + half, row * GridSize + half, mask);
        }
        foreach (Node node in _nodes)
            node.Sibling = SiblingsOf(node);
    }

    private Node[] SiblingsOf(Node node)
    {
        var siblings = new List<Node>(Direction.Length);
        foreach (Vector2Int step in Direction)
        {
            if (GetNode(node.Row + step.y, node.Col + step.x) is { } next && next.IsWalkable(true) && !CutsCorner(node, next, true))
                siblings.Add(next);
        }
        return siblings.ToArray();
    }

    /// <summary>A diagonal step needs both cells beside it free.</summary>
    internal bool CutsCorner(Node from, Node to, bool ignoreDynamicBlock) =>
        from.Row != to.Row && from.Col != to.Col
        && !(_nodes[from.Row * ColCount + to.Col].IsWalkable(ignoreDynamicBlock)
            && _nodes[to.Row * ColCount + from.Col].IsWalkable(ignoreDynamicBlock));

    public Node? GetNode(int row, int col) =>
        (uint)row < (uint)RowCount && (uint)col < (uint)ColCount ? _nodes[row * ColCount + col] : null;

    // The quotient passes through single precision: a point just below a border may count to the next cell.
    public Node? GetNode(fix x, fix y) =>
        GetNode((int)float.Floor((float)(y / GridSize)), (int)float.Floor((float)(x / GridSize)));

    internal void ClearDynamicBlocks()
    {
        foreach (Node node in _nodes)
            node.SetDynamicBlocked(false);
        HasDynamicBlock = false;
    }
}

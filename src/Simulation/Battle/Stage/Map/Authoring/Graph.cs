namespace CSCommon.PathFinding;

/// <summary>Which cells of a map's scene can be walked, and at what cost. The battle has its own path grid.</summary>
public class Graph
{
    private readonly int _rows;
    private readonly int _columns;
    private readonly Node[] _graph;

    public Graph(int rows, int columns)
    {
        _rows = rows;
        _columns = columns;
        _graph = new Node[rows * columns];
        Initialize();
    }

    public int Rows => _rows;

    public int Columns => _columns;

    public List<InteractUnitData> InteractUnitDatas { get; } = [];

    public static bool TryCreate(int rows, int columns, out Graph? graph)
    {
        graph = rows < 1 || columns < 1 ? null : new Graph(rows, columns);
        return graph != null;
    }

    /// <summary>Everything walkable at no cost.</summary>
    public void Initialize()
    {
        for (int i = 0; i < _graph.Length; i++)
            _graph[i] = new Node(i % _columns, i / _columns, true, 0);
    }

    public int GetIndex(int column, int row) => column + row * _columns;

    public void GetColumnRow(int index, out int column, out int row)
    {
        if (index < 0 || index >= _graph.Length)
            throw new ArgumentOutOfRangeException(null, $"Index {index} is out of range for 0..{_graph.Length}");
        row = index / _columns;
        column = index % _columns;
    }

    public bool TryGet(int column, int row, out Node node) => TryGet(column, row, out node, out _);

    public bool TryGet(int column, int row, out Node node, out int index)
    {
        index = GetIndex(column, row);
        bool exists = column >= 0 && column < _columns && row >= 0 && row < _rows;
        node = exists ? _graph[index] : default;
        return exists;
    }

    public void ToggleWalkability(int column, int row, bool isWalkable)
    {
        if (TryGet(column, row, out Node node, out int index))
            _graph[index] = new Node(column, row, isWalkable, node.TravelCost);
    }

    public void SetTravelCost(int column, int row, uint travelCost)
    {
        if (TryGet(column, row, out Node node, out int index))
            _graph[index] = new Node(column, row, node.IsWalkable, travelCost);
    }
}

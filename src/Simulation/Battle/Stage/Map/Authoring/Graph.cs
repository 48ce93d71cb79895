namespace CSCommon.PathFinding;

/// <summary>Which cells of a map's scene can be walked, and at what cost. The battle has its own path grid.</summary>
public class Graph
{
    private readonly int rows;
    private readonly int columns;
    private readonly Node[] graph;

    public Graph(int rows, int columns)
    {
        this.rows = rows;
        this.columns = columns;
        graph = new Node[rows * columns];
        Initialize();
    }

    public int Rows => rows;

    public int Columns => columns;

    public List<InteractUnitData> InteractUnitDatas { get; } = [];

    public static bool TryCreate(int rows, int columns, out Graph? graph)
    {
        graph = rows < 1 || columns < 1 ? null : new Graph(rows, columns);
        return graph != null;
    }

    /// <summary>Everything walkable at no cost.</summary>
    public void Initialize()
    {
        for (int i = 0; i < graph.Length; i++)
            graph[i] = new Node(i % columns, i / columns, true, 0);
    }

    public int GetIndex(int column, int row) => column + row * columns;

    public void GetColumnRow(int index, out int column, out int row)
    {
        if (index < 0 || index >= graph.Length)
            throw new ArgumentOutOfRangeException(null, $"Index {index} is out of range for 0..{graph.Length}");
        row = index / columns;
        column = index % columns;
    }

    public bool TryGet(int column, int row, out Node node) => TryGet(column, row, out node, out _);

    public bool TryGet(int column, int row, out Node node, out int index)
    {
        index = GetIndex(column, row);
        bool exists = column >= 0 && column < columns && row >= 0 && row < rows;
        node = exists ? graph[index] : default;
        return exists;
    }

    public void ToggleWalkability(int column, int row, bool isWalkable)
    {
        if (TryGet(column, row, out Node node, out int index))
            graph[index] = new Node(column, row, isWalkable, node.TravelCost);
    }

    public void SetTravelCost(int column, int row, uint travelCost)
    {
        if (TryGet(column, row, out Node node, out int index))
            graph[index] = new Node(column, row, node.IsWalkable, travelCost);
    }
}

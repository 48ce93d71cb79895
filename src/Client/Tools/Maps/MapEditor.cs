using System.Buffers.Binary;
using System.Numerics;
using System.Text.Json;

namespace Assets.PathFinding;

/// <summary>Paints the path cells of a map with a brush, and stores them.</summary>
public partial class MapEditor : Component
{
    private static readonly JsonSerializerOptions DocumentOptions = new() { IncludeFields = true, PropertyNameCaseInsensitive = true };

    public MapDataEditor mapDataEditor = new();
    [Stored] public int brushSize = 1;
    [Stored] public BrushShape brushShape = BrushShape.Square;
    private uint[]? _gridData;
    private int _rowCount;
    private int _colCount;

    public event Action? OnGridDataChanged;

    protected override void OnStarted()
    {
        InitializeGrid();
        CreateGridMesh();
    }

    /// <summary>Keeps cells that fit; others begin all walkable.</summary>
    public void InitializeGrid()
    {
        if (!mapDataEditor.IsValid())
        {
            Log.Warning("MapData无效，无法初始化网格");
            return;
        }
        _rowCount = mapDataEditor.GetRowCount();
        _colCount = mapDataEditor.GetColCount();
        if (_gridData?.Length == _rowCount * _colCount)
            return;
        _gridData = new uint[_rowCount * _colCount];
        Array.Fill(_gridData, Node.Mask.Walk);
    }

    public Vector2 WorldToGrid(Vector2 worldPos) =>
        new(float.Floor(worldPos.X / mapDataEditor.GridSize), float.Floor(worldPos.Y / mapDataEditor.GridSize));

    /// <summary>The middle of a cell.</summary>
    public Vector2 GridToWorld(Vector2 gridPos) =>
        gridPos * mapDataEditor.GridSize + new Vector2(mapDataEditor.GridSize * 0.5f);

    private bool TryGetIndex(Vector2 gridPos, out int index)
    {
        int col = (int)gridPos.X;
        int row = (int)gridPos.Y;
        index = row * _colCount + col;
        return _gridData != null && row >= 0 && row < _rowCount && col >= 0 && col < _colCount;
    }

    public void SetGridWalkable(Vector2 gridPos, bool walkable)
    {
        if (!TryGetIndex(gridPos, out int index))
            return;
        if (walkable)
            _gridData![index] |= Node.Mask.Walk;
        else
            _gridData![index] &= ~Node.Mask.Walk;
        OnGridDataChanged?.Invoke();
    }

    public bool IsGridWalkable(Vector2 gridPos) =>
        TryGetIndex(gridPos, out int index) && (_gridData![index] & Node.Mask.Walk) != 0;

    /// <summary>The cells under the brush, row by row.</summary>
    public List<Vector2> GetBrushCells(Vector2 centerGridPos)
    {
        var cells = new List<Vector2>();
        int half = brushSize / 2;
        int centerCol = (int)centerGridPos.X;
        int centerRow = (int)centerGridPos.Y;
        for (int row = centerRow - half; row <= centerRow + half; row++)
        {
            for (int col = centerCol - half; col <= centerCol + half; col++)
            {
                var cell = new Vector2(col, row);
                if (TryGetIndex(cell, out _) && IsInBrushRange(centerGridPos, cell))
                    cells.Add(cell);
            }
        }
        return cells;
    }

    private bool IsInBrushRange(Vector2 center, Vector2 target)
    {
        Vector2 distance = Vector2.Abs(target - center);
        return brushShape switch
        {
            BrushShape.Circle => distance.Length() <= brushSize * 0.5f,
            BrushShape.Square => distance.X <= brushSize / 2 && distance.Y <= brushSize / 2,
            _ => false,
        };
    }

    public void SetGridWalkableWithBrush(Vector2 gridPos, bool walkable)
    {
        foreach (Vector2 cell in GetBrushCells(gridPos))
            SetGridWalkable(cell, walkable);
    }

    /// <summary>Makes everything walkable.</summary>
    public void ClearAllWalkable() => Fill(Node.Mask.Walk);

    /// <summary>Makes everything blocked.</summary>
    public void ClearAllBlocked() => Fill(Node.Mask.None);

    private void Fill(uint mask)
    {
        if (_gridData == null)
            return;
        Array.Fill(_gridData, mask);
        OnGridDataChanged?.Invoke();
    }

    public uint[]? GetGridDataCopy() => (uint[]?)_gridData?.Clone();

    /// <summary>Four bytes a cell, row by row.</summary>
    public byte[]? ExportGridData()
    {
        if (_gridData == null || _gridData.Length == 0)
        {
            Log.Warning("没有网格数据可导出");
            return null;
        }
        byte[] data = new byte[_gridData.Length * sizeof(uint)];
        for (int i = 0; i < _gridData.Length; i++)
            BinaryPrimitives.WriteUInt32LittleEndian(data.AsSpan(i * sizeof(uint)), _gridData[i]);
        return data;
    }

    public void ImportGridData(byte[]? data)
    {
        if (data == null || data.Length == 0)
        {
            Log.Warning("导入数据为空");
            return;
        }
        int expected = mapDataEditor.GetTotalGridCount() * sizeof(uint);
        if (data.Length != expected)
        {
            Log.Warning($"数据长度不匹配。期望: {expected}, 实际: {data.Length}");
            return;
        }
        _gridData = new uint[data.Length / sizeof(uint)];
        for (int i = 0; i < _gridData.Length; i++)
            _gridData[i] = BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(i * sizeof(uint)));
        OnGridDataChanged?.Invoke();
    }

    public void SaveToFile(string filePath)
    {
        if (ExportGridData() is not { } data)
            return;
        try
        {
            File.WriteAllBytes(filePath, data);
            Log.Info("地图数据已保存到: " + filePath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error("保存地图数据失败: " + error.Message);
        }
    }

    /// <summary>Reads a document, or the bare cells that <see cref="SaveToFile"/> writes.</summary>
    public void LoadFromFile(string filePath)
    {
        if (!File.Exists(filePath))
        {
            Log.Warning("文件不存在: " + filePath);
            return;
        }
        try
        {
            byte[] content = File.ReadAllBytes(filePath);
            if (content.Length == mapDataEditor.GetTotalGridCount() * sizeof(uint))
            {
                InitializeGrid();
                ImportGridData(content);
            }
            else
            {
                MapDataAsset document = JsonSerializer.Deserialize<MapDataAsset>(content, DocumentOptions)!;
                mapDataEditor = document.mapDataEditor ?? mapDataEditor;
                InitializeGrid();
                if (document.gridData is { Length: > 0 })
                    ImportGridData(document.gridData);
            }
            Log.Info("地图数据已从文件加载: " + filePath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Error("加载地图数据失败: " + error.Message);
        }
    }
}

using System.Numerics;

namespace Assets.PathFinding;

/// <summary>Shows the cells over the scene, and where the brush would paint.</summary>
public partial class MapEditor
{
    /// <summary>Of lines, as a part of a cell.</summary>
    private const float LineWidth = 0.06f;

    [Stored] public bool showGrid = true;
    [Stored] public Color walkableColor = new(0f, 1f, 0f, 0.3f);
    [Stored] public Color blockedColor = new(1f, 0f, 0f, 0.3f);
    [Stored] public Color gridLineColor = Color.White;
    [Stored] public float gridLineAlpha = 0.5f;
    [Stored] public bool showBrushPreview = true;
    [Stored] public Color brushPreviewColor = new(1f, 1f, 0f, 0.5f);

    /// <summary>Whether a brush is in use.</summary>
    public bool isEditing;

    /// <summary>The cell under the brush; below zero for none.</summary>
    public Vector2 currentMouseGridPos = new(-1f, -1f);

    private readonly Mesh _gridMesh = new("path cells");

    private void CreateGridMesh()
    {
        MeshRenderer renderer = SceneObject.AddComponent<MeshRenderer>();
        renderer.Mesh = _gridMesh;
        renderer.SortingOrder = short.MaxValue;
    }

    protected override void OnLateFrame()
    {
        _gridMesh.Clear();
        if (!showGrid || _gridData == null || !mapDataEditor.IsValid())
            return;
        DrawGrid(_gridData);
        if (isEditing && showBrushPreview && currentMouseGridPos is { X: >= 0f, Y: >= 0f })
            DrawBrushPreview();
    }

    private void DrawGrid(uint[] cells)
    {
        for (int i = 0; i < cells.Length; i++)
        {
            bool isWalkable = (cells[i] & Node.Mask.Walk) != 0;
            AddBox(new Vector2(i % _colCount, i / _colCount), Vector2.One, isWalkable ? walkableColor : blockedColor);
        }
        Color line = gridLineColor.WithAlpha(gridLineAlpha);
        for (int col = 0; col <= _colCount; col++)
            AddBox(new Vector2(col - LineWidth / 2f, 0f), new Vector2(LineWidth, _rowCount), line);
        for (int row = 0; row <= _rowCount; row++)
            AddBox(new Vector2(0f, row - LineWidth / 2f), new Vector2(_colCount, LineWidth), line);
    }

    /// <summary>All cells of the brush, and a frame around the one in its middle.</summary>
    private void DrawBrushPreview()
    {
        foreach (Vector2 cell in GetBrushCells(currentMouseGridPos))
            AddBox(cell, Vector2.One, brushPreviewColor);
        const float Width = 2f * LineWidth;
        Vector2 middle = currentMouseGridPos;
        Color frame = brushPreviewColor.WithAlpha(1f);
        AddBox(middle, new Vector2(1f, Width), frame);
        AddBox(middle + new Vector2(0f, 1f - Width), new Vector2(1f, Width), frame);
        AddBox(middle, new Vector2(Width, 1f), frame);
        AddBox(middle + new Vector2(1f - Width, 0f), new Vector2(Width, 1f), frame);
    }

    /// <summary>A box flat on the ground; corner and size count in cells.</summary>
    private void AddBox(Vector2 corner, Vector2 size, Color color)
    {
        Vector2 from = corner * mapDataEditor.GridSize;
        Vector2 to = (corner + size) * mapDataEditor.GridSize;
        int first = _gridMesh.Positions.Count;
        AddCorner(from.X, from.Y);
        AddCorner(from.X, to.Y);
        AddCorner(to.X, to.Y);
        AddCorner(to.X, from.Y);
        _gridMesh.Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);

        void AddCorner(float x, float z)
        {
            _gridMesh.Positions.Add(new Vector3(x, 0f, z));
            _gridMesh.Colors.Add(color.Packed);
        }
    }
}

using System.Numerics;
using System.Text.Json;
using Assets.PathFinding;
using ClientOnly.Map;
using CSCommon.Map;
using CSCommon.PathFinding;
using CSCommon.Utilities;
using CellPainter = Assets.PathFinding.MapEditor;
using Node = CSCommon.PathFinding.Node;

namespace Ombrel.Client.Tests.Tools;

public sealed class MapAuthoringTests : IDisposable
{
    private readonly string _file = Path.GetTempFileName();

    public void Dispose()
    {
        File.Delete(_file);
        SceneManager.Reset();
    }

    [Theory]
    [InlineData(BrushShape.Square, 3, "4,4 5,4 6,4 4,5 5,5 6,5 4,6 5,6 6,6")]
    [InlineData(BrushShape.Circle, 2, "5,4 4,5 5,5 6,5 5,6")]
    public void BrushesCoverTheirCells(BrushShape shape, int size, string expected)
    {
        CellPainter editor = Editor();
        (editor.brushShape, editor.brushSize) = (shape, size);
        Assert.Equal(expected, string.Join(' ', editor.GetBrushCells(new Vector2(5, 5)).Select(cell => $"{cell.X},{cell.Y}")));
    }

    [Fact]
    public void TheCellsAndTheBrushAreShownOverTheScene()
    {
        CellPainter editor = Editor();
        editor.mapDataEditor = new MapDataEditor(7, new Vector2(4, 2), 2);
        editor.InitializeGrid();
        editor.SetGridWalkable(new Vector2(1, 0), false);
        EngineLoop.Frame(0.1f);
        Mesh mesh = editor.GetComponent<MeshRenderer>()!.Mesh!;
        int blocked = mesh.Colors.IndexOf(editor.blockedColor.Packed);
        Assert.Equal([new(2, 0, 0), new(2, 0, 2), new(4, 0, 2), new(4, 0, 0)], mesh.Positions.Skip(blocked).Take(4));
        Assert.Single(mesh.Colors.Chunk(4), colors => colors[0] == editor.walkableColor.Packed);

        (editor.isEditing, editor.currentMouseGridPos) = (true, Vector2.Zero);
        EngineLoop.Frame(0.1f);
        Assert.Contains(editor.brushPreviewColor.Packed, mesh.Colors);
        editor.showGrid = false;
        EngineLoop.Frame(0.1f);
        Assert.Empty(mesh.Indices);
    }

    [Fact]
    public void CellsComeBackFromBothKindsOfFiles()
    {
        CellPainter editor = Editor();
        editor.SetGridWalkable(new Vector2(2, 1), false);
        editor.SaveToFile(_file);
        CellPainter other = Editor();
        other.LoadFromFile(_file);
        Assert.Equal(editor.GetGridDataCopy(), other.GetGridDataCopy());
        Assert.False(other.IsGridWalkable(new Vector2(2, 1)));

        var document = new MapDataAsset { mapDataEditor = new MapDataEditor(7, new Vector2(2, 2), 1), gridData = new byte[16] };
        File.WriteAllText(_file, JsonSerializer.Serialize(document, new JsonSerializerOptions { IncludeFields = true }));
        other.LoadFromFile(_file);
        Assert.Equal(7, other.mapDataEditor.MapId);
        Assert.Equal(new uint[4], other.GetGridDataCopy());
    }

    [Fact]
    public void ObstaclesBlockTheCellsWhoseMiddleTheyCover()
    {
        var layout = new MapSerializeData();
        layout.obstacles.Add(Obstacle(0.5f, true));
        layout.obstacles.Add(Obstacle(4, false));
        var graph = new Graph(3, 4);
        graph.SetTravelCost(0, 0, 5);
        GraphBuilder.BuildGraph(graph, new GridConfig(), layout);
        Assert.Equal([false, true, true], new[] { 0, 1, 5 }.Select(cell => IsFree(graph, cell)));

        var merged = new Graph(3, 4);
        GraphBuilder.MergeGraph(new Graph(3, 4), graph, merged);
        Assert.False(IsFree(merged, 0));
        Assert.False(merged.TryGet(4, 0, out _));
        ArgumentOutOfRangeException error = Assert.Throws<ArgumentOutOfRangeException>(() => merged.GetColumnRow(12, out _, out _));
        Assert.Contains("Index 12 is out of range for 0..12", error.Message);

        static ObstacleData Obstacle(fix side, bool carves) => new()
        {
            Box = new BoxData(new GroundBox { upperBound = new fix2(side) }),
            CarveInNavigationData = carves,
        };

        static bool IsFree(Graph graph, int cell)
        {
            graph.GetColumnRow(cell, out int column, out int row);
            Assert.True(graph.TryGet(column, row, out Node node));
            return node.IsWalkable;
        }
    }

    [Fact]
    public void AMapWithSubMapsStandsForThem()
    {
        MapDataBehavior parent = new SceneObject("map").AddComponent<MapDataBehavior>();
        parent.storedData = new StoredMapData();
        for (int i = 1; i <= 2; i++)
        {
            MapDataBehavior child = new SceneObject("part", parent.Transform).AddComponent<MapDataBehavior>();
            child.Transform.Position = new Vector3(i, 5, -i);
            child.storedData = new StoredMapData();
            parent.children.Add(child);
        }
        Assert.Equal([new fix2(1, -1), new fix2(2, -2)], parent.GetAll().Select(data => data.Center));
    }

    private static CellPainter Editor()
    {
        CellPainter editor = new SceneObject("editor").AddComponent<CellPainter>();
        editor.InitializeGrid();
        return editor;
    }
}

using System.Numerics;

namespace ClientOnly.GuildLeague;

/// <summary>The tiles of the league's map: they sink under the finger, bear roads, and show who owns a home.</summary>
public sealed class TilemapManager : Component
{
    private readonly List<SceneObject> _edgeObjs = [];
    private Transform? _tileObj;
    private (int X, int Y) _curPosI;
    private Vector2 _lastPos;

    public Action<(int X, int Y)>? CickPositionCallFun { get; set; }

    private TileMap Grid => field ??= SceneObject.Scene.Find("/Grid")!.GetComponent<TileMap>()!;

    /// <summary>Holds the tiles, "x,y/tile" each, and the picture of a road.</summary>
    private Transform Background => field ??= SceneObject.Scene.Find("/Bg")!.Transform;

    private SceneObject? Edge => field ??= Background.Find("edge1")?.SceneObject;

    /// <summary>Marks a tile as part of a road, or with white takes the mark away.</summary>
    public void AddEdge((int X, int Y) tile, Color color)
    {
        if (TileAt(tile) is not { } node)
            return;
        node.Find("edge")?.SceneObject.DestroyNow();
        if (color == Color.White || Edge?.Clone(node) is not { } edge)
            return;
        edge.Name = "edge";
        edge.SetActive(true);
        edge.Transform.LocalPosition = new(0f, 0.85f, 0f);
        edge.GetComponent<SpriteRenderer>()!.Color = color;
        _edgeObjs.Add(edge);
    }

    public void UpdateHome((int X, int Y) tile, Color color)
    {
        if (TileAt(tile)?.Find("zhuangshi3/build_white")?.SceneObject.GetComponent<SpriteRenderer>() is { } picture)
            picture.Color = color;
    }

    public void Clear()
    {
        foreach (SceneObject edge in _edgeObjs)
            edge.DestroyNow();
        _edgeObjs.Clear();
    }

    protected override void OnFrame()
    {
        if (Platform.Input.Touches is not [var touch, ..])
            return;
        if (touch.Phase == TouchPhase.Began && _tileObj == null)
        {
            if (!PointerEvents.IsOverCanvas(touch.FingerId))
                Press(touch.Position);
        }
        else if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            Release(touch);
        }
    }

    private void Press(Vector2 position)
    {
        _lastPos = position;
        _curPosI = Grid.WorldToCell(GetComponent<Camera>()!.ScreenToWorldPoint(position));
        _tileObj = TileAt(_curPosI);
        if (_tileObj != null)
            _tileObj.LocalPosition = new(0f, -0.2f, 0f);
    }

    private void Release(Touch touch)
    {
        if (_tileObj == null)
            return;
        _tileObj.LocalPosition = Vector3.Zero;
        _tileObj = null;
        if (!PointerEvents.IsOverCanvas(touch.FingerId) && Vector2.DistanceSquared(touch.Position, _lastPos) < 1f)
            CickPositionCallFun?.Invoke(_curPosI);
    }

    private Transform? TileAt((int X, int Y) tile) => Background.Find(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{tile.X},{tile.Y}/tile"));
}

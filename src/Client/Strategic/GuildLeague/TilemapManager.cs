using System.Numerics;

namespace ClientOnly.GuildLeague;

/// <summary>The tiles of the league's map: they sink under the finger, bear roads, and show who owns a home.</summary>
public sealed class TilemapManager : Component
{
    private readonly Dictionary<(int X, int Y), SpriteRenderer> _edges = [];
    private Transform? _tileObj;
    private (int X, int Y) _curPosI;
    private Vector2 _lastPos;

    public Action<(int X, int Y)>? CickPositionCallFun { get; set; }

    private TileMap Grid => field ??= SceneObject.Scene.Find("/Grid")!.GetComponent<TileMap>()!;

    /// <summary>Holds the tiles, "x,y/tile" each, and the picture of a road.</summary>
    private Transform Background => field ??= SceneObject.Scene.Find("/Bg")!.Transform;

    private SceneObject? Edge => field ??= Background.Find("edge1")?.SceneObject;

    /// <summary>Marks a tile as part of a road. Where roads meet, the last one's colour stays.</summary>
    public void AddEdge((int X, int Y) tile, Color color)
    {
        if (!_edges.TryGetValue(tile, out SpriteRenderer? edge))
        {
            if (TileAt(tile) is not { } node || Edge?.Clone(node) is not { } copy)
                return;
            copy.Name = "edge";
            copy.SetActive(true);
            copy.Transform.LocalPosition = new(0f, 0.85f, 0f);
            _edges.Add(tile, edge = copy.GetComponent<SpriteRenderer>()!);
        }
        edge.Color = color;
        edge.Enabled = true;
    }

    public void UpdateHome((int X, int Y) tile, Color color)
    {
        if (TileAt(tile)?.Find("zhuangshi3/build_white")?.SceneObject.GetComponent<SpriteRenderer>() is { } picture)
            picture.Color = color;
    }

    /// <summary>No tile is part of a road. The marks stay for the next ones.</summary>
    public void Clear()
    {
        foreach (SpriteRenderer edge in _edges.Values)
            edge.Enabled = false;
    }

    protected override void OnFrame()
    {
        InputState input = Platform.Input;
        if (input.WasMousePressed(0) && _tileObj == null)
        {
            if (!PointerEvents.IsOverCanvas())
                Press(input.MousePosition);
        }
        else if (input.WasMouseReleased(0))
        {
            Release(input.MousePosition);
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

    private void Release(Vector2 position)
    {
        if (_tileObj == null)
            return;
        _tileObj.LocalPosition = Vector3.Zero;
        _tileObj = null;
        if (!PointerEvents.IsOverCanvas() && Vector2.DistanceSquared(position, _lastPos) < 1f)
            CickPositionCallFun?.Invoke(_curPosI);
    }

    private Transform? TileAt((int X, int Y) tile) => Background.Find(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{tile.X},{tile.Y}/tile"));
}

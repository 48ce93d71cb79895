namespace CSCommon.GuildLeague.Data;

/// <summary>The tiles of the map, and the roads between builds that are joined.</summary>
public sealed class GuildMapManager
{
    // Of an even row; the last two lie on the other side of an odd one.
    private static readonly (int X, int Y)[] Neighbours = [(1, 0), (-1, 0), (0, 1), (0, -1), (-1, -1), (-1, 1)];

    private readonly Dictionary<int, TileData> _tileDataConfig = [];
    private readonly Dictionary<(int X, int Y), TileData> _tilesByPos = [];
    private readonly Dictionary<int, int[]> _tileIdsConfig = [];
    private readonly Dictionary<(int Start, int Target), List<(int X, int Y)>?> _roads = [];

    public GuildMapManager()
    {
        var tiles = new DesignTable<TileData>("GuildMap", TileData.Columns, cells => new(cells));
        foreach (int id in tiles.Keys)
        {
            if (tiles.Get(id) is not { } tile)
                continue;
            _tileDataConfig.Add(id, tile);
            _tilesByPos.TryAdd((tile.TilePos[0], tile.TilePos[1]), tile);
        }
        foreach (RowCells row in DesignRows.Read("GuildLeagueMapDef", 1))
        {
            if (row.Ints(0) is not [var build, .. var joined] || !_tileIdsConfig.TryAdd(build, joined))
                Log.Error("GuildLeagueMapDef: no build, or one that stands there twice: " + row.Text(0));
        }
    }

    public IReadOnlyDictionary<int, TileData> TileDataConfig => _tileDataConfig;

    public TileData? GetTileDataById(int id) => _tileDataConfig.GetValueOrDefault(id);

    /// <summary>The builds to which a build is joined.</summary>
    public int[]? GetTileIdsConfig(int id) => _tileIdsConfig.GetValueOrDefault(id);

    public TileData? GetTileDataByPos(int x, int y) => _tilesByPos.GetValueOrDefault((x, y));

    /// <summary>The tiles of the shortest road, the goal first; none when there is no way.</summary>
    public List<(int X, int Y)>? Find(int start, int target)
    {
        // Every conquest asks for all of them again.
        if (!_roads.TryGetValue((start, target), out List<(int X, int Y)>? road)
            && GetTileDataById(start) is { } from && GetTileDataById(target) is { } to)
        {
            _roads.Add((start, target), road = Find((from.TilePos[0], from.TilePos[1]), (to.TilePos[0], to.TilePos[1])));
        }
        return road;
    }

    public List<(int X, int Y)>? Find((int X, int Y) start, (int X, int Y) target)
    {
        Dictionary<(int X, int Y), (int X, int Y)> parents = new() { [start] = start };
        Queue<(int X, int Y)> open = new([start]);
        while (open.TryDequeue(out (int X, int Y) current))
        {
            if (current == target)
                return Road(parents, start, target);
            bool isOdd = (current.Y & 1) != 0;
            foreach ((int x, int y) in Neighbours)
            {
                (int X, int Y) next = (isOdd && y != 0 ? current.X - x : current.X + x, current.Y + y);
                if (_tilesByPos.ContainsKey(next) && parents.TryAdd(next, current))
                    open.Enqueue(next);
            }
        }
        return null;
    }

    private static List<(int X, int Y)> Road(Dictionary<(int X, int Y), (int X, int Y)> parents, (int X, int Y) start, (int X, int Y) target)
    {
        List<(int X, int Y)> road = [target];
        while (road[^1] != start)
            road.Add(parents[road[^1]]);
        return road;
    }
}

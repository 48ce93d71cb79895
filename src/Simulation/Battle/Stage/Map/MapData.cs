using Assets.PathFinding;

namespace CSCommon.Map;

/// <summary>
/// A battlefield: its size, path cells, spawn points and obstacles. The map spans x and z from 0 to its size; units
/// keep a margin to its border.
/// </summary>
public class MapData
{
    public const string SceneAssetPathPrefix = "Assets/Res/Scene/";

    private const string ConfigPathPrefix = "Assets/Res/Config/";
    private const string SceneExtension = ".scene";

    /// <summary>Paths and crowds have cells all over the map.</summary>
    private static readonly fix LongestSide = 1000;

    private readonly fix2 _size;
    private readonly fix3[]? _spawnPointForTeam;
    private PathGrid? _pathGrid;

    /// <summary>Overrides the size of the table until the map is entered anew.</summary>
    public fix2 NewSize;

    public MapData(RowCells row, List<RowCells>? interactRows)
    {
        Id = row.Int(0);
        SceneName = row.Text(1);
        _size = row.Fix2(2);
        if (_size.x > LongestSide || _size.y > LongestSide)
        {
            Log.Error($"Map {Id}: no side may be longer than {LongestSide}");
            _size = new fix2(fixMath.min(_size.x, LongestSide), fixMath.min(_size.y, LongestSide));
        }
        GridSize = row.Fix(3);
        GridData = row.Text(4);
        Edge = row.Fix2(5);
        CameraSizeOverMapSize = row.Bool(6);
        PlayerSpawnIndex = row.Int(7) - 1;
        ColliderConfig = row.Text(8);
        SpawnPoint = row.Points(9);
        if (SpawnPoint != null)
            SpawnIndex = [.. Enumerable.Range(0, SpawnPoint.Length)];
        SpawnRotation = row.Fixes(10);
        for (int i = 0; i < SpawnRotation?.Length; i++)
            SpawnRotation[i] *= F64.CPiOver180;
        _spawnPointForTeam = row.Points(11);
        InitialSpawnSoldierPoint = row.Points(12);
        ShopPos = ParseShops(row.Text(13));
        GridConfig = new GridConfig
        {
            gridWidth = fix.FloorToInt(_size.x),
            gridHeight = fix.FloorToInt(_size.y),
        };
        InteractUnitDatas = interactRows?.ConvertAll(cells => new InteractUnitData(cells)).ToArray();
    }

    public int Id { get; }

    public string SceneName { get; }

    /// <summary>The side of a path cell.</summary>
    public fix GridSize { get; }

    /// <summary>The path cells as text, one character a cell; empty when units walk freely.</summary>
    public string GridData { get; }

    /// <summary>The margin to the border along x and z.</summary>
    public fix2 Edge { get; }

    public bool CameraSizeOverMapSize { get; }

    /// <summary>Whether a lone player begins at the spawn point <see cref="PlayerSpawnIndex"/>.</summary>
    public bool FixPlayerSpawnPoint => PlayerSpawnIndex >= 0;

    public int PlayerSpawnIndex { get; }

    public string ColliderConfig { get; }

    public int[]? SpawnIndex { get; }

    public fix3[]? SpawnPoint { get; }

    /// <summary>The facing at each spawn point in radians.</summary>
    public fix[]? SpawnRotation { get; }

    public fix3[]? SpawnPointForTeam => _spawnPointForTeam ?? SpawnPoint;

    public fix3[]? InitialSpawnSoldierPoint { get; }

    public fix2[]? ShopPos { get; }

    public InteractUnitData[]? InteractUnitDatas { get; }

    public GridConfig GridConfig { get; set; }

    public fix2 Size => NewSize != fix2.zero ? NewSize : _size;

    public string ScenePath => SceneAssetPathPrefix + SceneName + "/" + SceneName + SceneExtension;

    public string MapConfigPath => ConfigPathPrefix + SceneName + ".txt";

    public string MapPathFindingPath => ConfigPathPrefix + SceneName + ".bytes";

    /// <summary>Made when the map is first entered; none without grid text.</summary>
    internal PathGrid? PathGrid => GridData.Length == 0 ? null : _pathGrid ??= new PathGrid(this);

    /// <summary>Whole numbers. Each shop takes a value and the one after it, so neighbours share one.</summary>
    private static fix2[]? ParseShops(string cell)
    {
        string[] values = cell.Split(',');
        if (values.Length < 2)
            return null;
        var shops = new fix2[values.Length / 2];
        for (int i = 0; i < (values.Length - 1) / 2; i++)
            shops[i] = new fix2(int.Parse(values[i]), int.Parse(values[i + 1]));
        return shops;
    }

    /// <summary>Forgets what the last battle changed.</summary>
    public void Clear()
    {
        NewSize = fix2.zero;
        PathGrid?.ClearDynamicBlocks();
    }

    /// <summary>Whether a point keeps a distance to the margin. It counts the size of the table.</summary>
    public bool IsInMap(fix3 point, fix edge) =>
        Edge.x + edge < point.x && point.x < (_size.x - Edge.x) - edge
        && Edge.y + edge < point.z && point.z < (_size.y - Edge.y) - edge;

    /// <summary>Over which borders a circle has left the map: -1, 0 or 1 along x and z.</summary>
    public fix3 OutOfMap(fix3 point, fix radius)
    {
        if (IsInMap(point, radius))
            return fix3.zero;
        return new fix3(Side(point.x, Edge.x, _size.x), fix.Zero, Side(point.z, Edge.y, _size.y));

        fix Side(fix value, fix edge, fix size)
        {
            if ((value - radius) - edge <= fix.Zero)
                return -fix.One;
            return (value + radius) + edge >= size ? fix.One : fix.Zero;
        }
    }

    /// <summary>The nearest point that keeps a distance to the margin.</summary>
    public fix3 Clamp(fix3 point, fix edge)
    {
        fix2 size = Size;
        return new fix3(Within(point.x, Edge.x, size.x), point.y, Within(point.z, Edge.y, size.y));

        fix Within(fix value, fix margin, fix extent)
        {
            fix lower = margin + edge;
            if (value < lower)
                return lower;
            fix upper = (extent - margin) - edge;
            return value > upper ? upper : value;
        }
    }
}

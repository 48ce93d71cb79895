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

    private int _id;
    private string _sceneName = "";
    private fix2 _size;
    private fix _gridSize;
    private string _gridData = "";
    private fix2 _edge;
    private bool _cameraSizeOverMapSize;
    private bool _fixPlayerSpawnPoint;
    private int _playerSpawnIndex;
    private string _colliderConfig = "";
    private int[]? _spawnIndex;
    private fix3[]? _spawnPoint;
    private fix[]? _spawnRotation;
    private fix3[]? _spawnPointForTeam;
    private fix3[]? _initialSpawnSoldierPoint;
    private fix2[]? _shopPos;
    private InteractUnitData[]? _interactUnitDatas;
    private PathGrid? _pathGrid;

    /// <summary>Overrides the size of the table until the map is entered anew.</summary>
    public fix2 NewSize;

    public MapData(string[] row, List<string[]>? interactRows)
    {
        InitWithXml(row);
        GridConfig = new GridConfig
        {
            gridWidth = fix.FloorToInt(_size.x),
            gridHeight = fix.FloorToInt(_size.y),
        };
        if (interactRows != null)
        {
            _interactUnitDatas = new InteractUnitData[interactRows.Count];
            for (int i = 0; i < interactRows.Count; i++)
                _interactUnitDatas[i] = new InteractUnitData(interactRows[i]);
        }
    }

    public int Id => _id;

    public string SceneName => _sceneName;

    /// <summary>The side of a path cell.</summary>
    public fix GridSize => _gridSize;

    /// <summary>The path cells as text, one character a cell; empty when units walk freely.</summary>
    public string GridData => _gridData;

    /// <summary>The margin to the border along x and z.</summary>
    public fix2 Edge => _edge;

    public bool CameraSizeOverMapSize => _cameraSizeOverMapSize;

    /// <summary>Whether a lone player begins at the spawn point <see cref="PlayerSpawnIndex"/>.</summary>
    public bool FixPlayerSpawnPoint => _fixPlayerSpawnPoint;

    public int PlayerSpawnIndex => _playerSpawnIndex;

    public string ColliderConfig => _colliderConfig;

    public int[]? SpawnIndex => _spawnIndex;

    public fix3[]? SpawnPoint => _spawnPoint;

    /// <summary>The facing at each spawn point in radians.</summary>
    public fix[]? SpawnRotation => _spawnRotation;

    public fix3[]? SpawnPointForTeam => _spawnPointForTeam ?? _spawnPoint;

    public fix3[]? InitialSpawnSoldierPoint => _initialSpawnSoldierPoint;

    public fix2[]? ShopPos => _shopPos;

    public InteractUnitData[]? InteractUnitDatas => _interactUnitDatas;

    public GridConfig GridConfig { get; set; }

    public fix2 Size => NewSize != fix2.zero ? NewSize : _size;

    public string ScenePath => SceneAssetPathPrefix + _sceneName + "/" + _sceneName + SceneExtension;

    public string MapConfigPath => ConfigPathPrefix + _sceneName + ".txt";

    public string MapPathFindingPath => ConfigPathPrefix + _sceneName + ".bytes";

    /// <summary>Made when the map is first entered; none without grid text.</summary>
    internal PathGrid? PathGrid => _gridData.Length == 0 ? null : _pathGrid ??= new PathGrid(this);

    private void InitWithXml(string[] row)
    {
        StringUtils.Parse(row[0], out _id);
        _sceneName = row[1];
        StringUtils.Parse(row[2], out _size);
        StringUtils.Parse(row[3], out _gridSize);
        _gridData = row[4];
        StringUtils.Parse(row[5], out _edge);
        StringUtils.Parse(row[6], out _cameraSizeOverMapSize);
        StringUtils.Parse(row[7], out int playerSpawnPoint);
        _fixPlayerSpawnPoint = playerSpawnPoint > 0;
        _playerSpawnIndex = playerSpawnPoint - 1;
        _colliderConfig = row[8];
        _spawnPoint = ParsePoints(row[9]);
        if (_spawnPoint != null)
        {
            _spawnIndex = new int[_spawnPoint.Length];
            for (int i = 0; i < _spawnIndex.Length; i++)
                _spawnIndex[i] = i;
        }
        StringUtils.Parse(row[10], out _spawnRotation, ',');
        for (int i = 0; i < _spawnRotation?.Length; i++)
            _spawnRotation[i] *= F64.CPiOver180;
        _spawnPointForTeam = ParsePoints(row[11]);
        _initialSpawnSoldierPoint = ParsePoints(row[12]);
        _shopPos = ParseShops(row[13]);
    }

    /// <summary>x and z by turns; a value left over counts for nothing.</summary>
    private static fix3[]? ParsePoints(string cell)
    {
        StringUtils.Parse(cell, out fix[]? values, ',');
        if (values == null || values.Length < 2)
            return null;
        var points = new fix3[values.Length / 2];
        for (int i = 0; i < points.Length; i++)
            points[i] = new fix3(values[2 * i], fix.Zero, values[2 * i + 1]);
        return points;
    }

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
        _edge.x + edge < point.x && point.x < (_size.x - _edge.x) - edge
        && _edge.y + edge < point.z && point.z < (_size.y - _edge.y) - edge;

    /// <summary>Over which borders a circle has left the map: -1, 0 or 1 along x and z.</summary>
    public fix3 OutOfMap(fix3 point, fix radius)
    {
        if (IsInMap(point, radius))
            return fix3.zero;
        return new fix3(Side(point.x, _edge.x, _size.x), fix.Zero, Side(point.z, _edge.y, _size.y));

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
        return new fix3(Within(point.x, _edge.x, size.x), point.y, Within(point.z, _edge.y, size.y));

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

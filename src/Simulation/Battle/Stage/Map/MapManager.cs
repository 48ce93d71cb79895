namespace CSCommon.Map;

/// <summary>Holds the map of the current battle.</summary>
public class MapManager
{
    private MapFactory _factory = null!;
    private MapData? _current;

    public MapManager() => Init();

    public void Init() => _factory = new MapFactory();

    /// <summary>The battle's map. Between battles there is none, and nothing asks for it.</summary>
    public MapData Current => _current!;

    public void Clear() => _current = null;

    /// <summary>Without a row for the map there is no current map afterwards.</summary>
    public MapData? EnterMap(int mapId)
    {
        _current = _factory.GetMapConfig(mapId);
        _current?.Clear();
        return _current;
    }

    public void SetCurrentMapData(MapData? data) => _current = data;
}

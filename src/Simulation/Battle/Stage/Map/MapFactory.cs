namespace CSCommon.Map;

/// <summary>The map table. A row becomes a record when its map is first asked for.</summary>
public class MapFactory
{
    // TODO maps
    public MapData? GetMapConfig(int id) => null;
}

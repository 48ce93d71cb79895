namespace CSCommon.Map;

/// <summary>The asset that holds a map's layout, with those of its sub-maps.</summary>
public class StoredMapData
{
    public List<StoredMapData> children = [];
    public MapSerializeData data = new();
}

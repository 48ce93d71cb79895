namespace CSCommon.Map;

/// <summary>
/// The named data of one map, loaded ahead of its use: a count, then for each entry the length of its name, the name,
/// the length of its data and the data. The program itself doesn't use it.
/// </summary>
public static class MapConfigLoader
{
    public const string MapConfigPath = "Assets/Res/Scene/{0}/{1}.bytes";

    private static readonly Dictionary<string, byte[]> Config = [];

    /// <summary>Drops the data of the map before, and always calls back once with the map's id.</summary>
    public static void Preload(int mapId, Action<int> loadDone)
    {
        Config.Clear();
        string path = string.Format(MapConfigPath, mapId, mapId);
        if (Content.ReadBytes(path) is { } pack)
            Read(pack);
        else
            Log.Warning("Can't load asset:" + path);
        loadDone(mapId);
    }

    internal static void Read(byte[] pack)
    {
        using var bytes = new ByteArray();
        bytes.WriteMultiBytes(pack);
        bytes.ResetPosition();
        for (int count = bytes.ReadByte(); count > 0 && bytes.BytesAvailable; count--)
        {
            string name = bytes.ReadString(bytes.ReadByte());
            byte[] data = bytes.ReadMultiBytes(bytes.ReadInt()) ?? [];
            if (!Config.TryAdd(name, data))
                Log.Error($"The map's data has {name} twice, the first one counts");
        }
    }

    public static byte[]? Load(string name) => Config.GetValueOrDefault(name);
}

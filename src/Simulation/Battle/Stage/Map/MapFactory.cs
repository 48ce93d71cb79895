namespace CSCommon.Map;

/// <summary>The map table. A row becomes a record when its map is first asked for.</summary>
public class MapFactory
{
    private const string MapPath = "Assets/Res/Config/Map.txt";
    private const string MergePath = "Assets/Res/Config/MapMerge.txt";
    private const string SectionMark = "--";
    private const string SectionEnd = "---";
    private const int CellCount = 14;
    private const int InteractCellCount = 5;

    private readonly Dictionary<int, MapData> _mapConfig = [];
    private readonly Dictionary<int, string> _mapRawData = [];

    /// <summary>The interactive units of the maps by the map's id as it is written.</summary>
    private readonly Dictionary<string, List<string[]>> _extraMapData = [];

    public MapFactory()
    {
        foreach (string line in DesignDataLoader.LoadAllLines(MapPath))
        {
            if (!_mapRawData.TryAdd(DesignDataLoader.ParseKey(line), line))
                Log.Error($"{MapPath}: row {DesignDataLoader.ParseKey(line)} stands there twice");
        }
        ExtraMapReadConfig(DesignDataLoader.LoadAllLines(MergePath));
    }

    /// <summary>A section goes from its mark and name to the end mark.</summary>
    private void ExtraMapReadConfig(string[] lines)
    {
        string name = "";
        List<string[]> rows = [];
        foreach (string line in lines)
        {
            if (line.StartsWith(SectionEnd, StringComparison.Ordinal))
            {
                if (!_extraMapData.TryAdd(name, rows))
                    Log.Error($"{MergePath}: section {name} stands there twice");
                rows = [];
            }
            else if (line.StartsWith(SectionMark, StringComparison.Ordinal))
            {
                name = line.Replace(SectionMark, "");
                rows = [];
            }
            else
            {
                string[] row = line.Split('|');
                if (row.Length >= InteractCellCount)
                    rows.Add(row);
                else
                    Log.Error($"{MergePath}: a row of section {name} has {row.Length} cells instead of {InteractCellCount}");
            }
        }
    }

    public MapData? GetMapConfig(int id)
    {
        if (_mapConfig.TryGetValue(id, out MapData? map))
            return map;
        if (!_mapRawData.TryGetValue(id, out string? line))
        {
            Log.Error($"地图表找不到这个地图配置: {id}");
            return null;
        }

        string[] row = line.Split('|');
        if (row.Length < CellCount)
        {
            Log.Error($"{MapPath}: row {id} has {row.Length} cells instead of {CellCount}");
            return null;
        }
        map = new MapData(row, _extraMapData.GetValueOrDefault(row[0]));
        _mapConfig.Add(id, map);
        _mapRawData.Remove(id);
        return map;
    }
}

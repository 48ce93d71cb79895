namespace CSCommon.Map;

/// <summary>The map table, and the places on the maps where something can be built.</summary>
public class MapFactory
{
    private const string MergeTable = "MapMerge";
    private const string MergePath = $"Assets/Res/Config/{MergeTable}.txt";
    private const string SectionMark = "--";
    private const string SectionEnd = "---";
    private const int InteractCells = 5;

    private readonly DesignTable<MapData> _mapConfig;

    /// <summary>Rows by the id of their map as it is written.</summary>
    private readonly Dictionary<string, List<RowCells>> _extraMapData = [];

    public MapFactory()
    {
        _mapConfig = new DesignTable<MapData>("Map", 14, row => new MapData(row, _extraMapData.GetValueOrDefault(row.Text(0))));
        try
        {
            ExtraMapReadConfig(DesignDataLoader.Load(MergePath));
        }
        catch (FileNotFoundException)
        {
            // Already logged: the maps have no such places then.
        }
    }

    /// <summary>A section begins with its mark and name and goes to the end mark.</summary>
    private void ExtraMapReadConfig(List<string[]> table)
    {
        string name = "";
        List<RowCells> rows = [];
        foreach (string[] row in table)
        {
            if (row[0].StartsWith(SectionEnd, StringComparison.Ordinal))
            {
                if (!_extraMapData.TryAdd(name, rows))
                    Log.Error($"{MergePath}: the section {name} stands there twice, the first one counts");
                rows = [];
            }
            else if (row[0].StartsWith(SectionMark, StringComparison.Ordinal))
            {
                name = row[0].Replace(SectionMark, "");
                rows = [];
            }
            else if (row.Length >= InteractCells)
            {
                rows.Add(new RowCells(row, MergeTable));
            }
            else
            {
                Log.Error($"{MergePath}: a row of {name} has {row.Length} cells instead of {InteractCells}");
            }
        }
    }

    public MapData? GetMapConfig(int id) => _mapConfig.Find(id, "地图表找不到这个地图配置: ");
}

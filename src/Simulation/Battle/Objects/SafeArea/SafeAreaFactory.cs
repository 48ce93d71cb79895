namespace CSCommon.SafeArea;

/// <summary>The timelines of the safe areas: all rows with one id, in the order of the table.</summary>
public class SafeAreaFactory
{
    private const string Path = "Assets/Res/Config/SafeArea.txt";
    private const int CellCount = 5;

    private readonly Dictionary<int, List<SafeAreaData>> _safeAreaConfig = [];
    private readonly Dictionary<int, List<string[]>> _safeAreaRawData = [];

    public SafeAreaFactory()
    {
        try
        {
            foreach (string[] row in DesignDataLoader.Load(Path))
                Keep(row);
        }
        catch (FileNotFoundException)
        {
            // Already logged: battles have no safe area then.
        }
    }

    private void Keep(string[] row)
    {
        if (row.Length < CellCount)
        {
            Log.Error($"{Path}: a row of {row[0]} has {row.Length} cells instead of {CellCount}");
            return;
        }
        StringUtils.Parse(row[0], out int id);
        if (!_safeAreaRawData.TryGetValue(id, out List<string[]>? rows))
            _safeAreaRawData.Add(id, rows = []);
        rows.Add(row);
    }

    /// <summary>None for an unknown id.</summary>
    public List<SafeAreaData>? GetSafeAreaConfig(int id)
    {
        if (_safeAreaConfig.TryGetValue(id, out List<SafeAreaData>? timeline))
            return timeline;
        if (!_safeAreaRawData.Remove(id, out List<string[]>? rows))
        {
            Log.Error($"找不到毒圈配置， id：{id}");
            return null;
        }
        timeline = rows.ConvertAll(row => new SafeAreaData(row));
        _safeAreaConfig.Add(id, timeline);
        return timeline;
    }
}

namespace CSCommon.SafeArea;

/// <summary>The timelines of the safe areas: all rows with one id, in the order of the table.</summary>
public class SafeAreaFactory
{
    private const string Path = "Assets/Res/Config/SafeArea.txt";
    private const int CellCount = 5;

    private readonly Dictionary<int, List<SafeAreaData>> _safeAreaConfig = [];
    private readonly Dictionary<int, List<string>> _safeAreaRawData = [];

    public SafeAreaFactory()
    {
        foreach (string line in DesignDataLoader.LoadAllLines(Path))
        {
            int id = DesignDataLoader.ParseKey(line);
            if (!_safeAreaRawData.TryGetValue(id, out List<string>? lines))
                _safeAreaRawData.Add(id, lines = []);
            lines.Add(line);
        }
    }

    /// <summary>None for an unknown id.</summary>
    public List<SafeAreaData>? GetSafeAreaConfig(int id)
    {
        if (_safeAreaConfig.TryGetValue(id, out List<SafeAreaData>? timeline))
            return timeline;
        if (!_safeAreaRawData.Remove(id, out List<string>? lines))
        {
            Log.Error($"找不到毒圈配置， id：{id}");
            return null;
        }

        timeline = [];
        foreach (string line in lines)
        {
            string[] row = line.Split('|');
            if (row.Length >= CellCount)
                timeline.Add(new SafeAreaData(row));
            else
                Log.Error($"{Path}: row {id} has {row.Length} cells instead of {CellCount}");
        }
        _safeAreaConfig.Add(id, timeline);
        return timeline;
    }
}

namespace CSCommon.SafeArea;

/// <summary>The timelines of the safe areas.</summary>
public class SafeAreaFactory
{
    private readonly GroupedTable<SafeAreaData> _safeAreaConfig = new("SafeArea", 5, row => new(row));

    /// <summary>None for an unknown id.</summary>
    public List<SafeAreaData>? GetSafeAreaConfig(int id) => _safeAreaConfig.Find(id, "找不到毒圈配置， id：");
}

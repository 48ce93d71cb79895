namespace CSCommon.Troops.Data;

/// <summary>The tables that shape every troop: formations, levels, and which formation restrains which.</summary>
public class TroopsFactory
{
    private readonly List<FormationData> _formationConfig = [];
    private readonly DesignTable<int[]> _suppression = new("RestraintFormatDef", 2, cells => cells.Ints(1) ?? []);
    private readonly DesignTable<TroopLevelData> _troopLevelConfig =
        new("TroopLevel", TroopLevelData.Columns, cells => new TroopLevelData(cells));

    public TroopsFactory()
    {
        var formations = new DesignTable<FormationData>("Formation", FormationData.Columns, cells => new FormationData(cells));
        foreach (int count in formations.Keys)
        {
            if (formations.Get(count) is { } formation)
                _formationConfig.Add(formation);
        }
        if (_formationConfig.Count == 0)
            Log.Error("Formation: no rows, so no troop can be made");
        foreach (int level in _troopLevelConfig.Keys)
            MaxLevel = int.Max(MaxLevel, level);
    }

    public int MaxLevel { get; }

    public FormationData DefaultFormationConfig => _formationConfig[0];

    public TroopLevelData? GetLevelConfig(int level)
    {
        TroopLevelData? config = _troopLevelConfig.Get(level);
        if (config == null)
            Log.Error("找不到此等级数据，等级：" + level);
        return config;
    }

    /// <summary>The smallest formation that holds the followers, or the last one.</summary>
    public FormationData GetFormationConfig(int count)
    {
        foreach (FormationData formation in _formationConfig)
        {
            if (formation.Count >= count)
                return formation;
        }
        return _formationConfig[^1];
    }

    public bool IsSuppression(int formationA, int formationB) =>
        _suppression.Get(formationA) is { } restrained && Array.IndexOf(restrained, formationB) >= 0;
}

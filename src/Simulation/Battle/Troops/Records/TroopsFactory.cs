// TODO troops
#if KERNEL
using Utilities;

namespace CSCommon.Troops.Data;

/// <summary>The tables that shape every troop: formations, levels, and which formation restrains which.</summary>
public class TroopsFactory
{
    private readonly List<FormationData> _formationConfig = [];
    private readonly Dictionary<int, int[]> _suppression = [];
    private readonly Dictionary<int, TroopLevelData> _troopLevelConfig = [];

    public TroopsFactory()
    {
        ReadFormations();
        ReadLevels();
        ReadSuppressions();
    }

    public int MaxLevel { get; private set; }

    public FormationData DefaultFormationConfig => _formationConfig[0];

    public TroopLevelData? GetLevelConfig(int level)
    {
        if (_troopLevelConfig.TryGetValue(level, out TroopLevelData? config))
            return config;
        Log.Error("找不到此等级数据，等级：" + level);
        return null;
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
        _suppression.TryGetValue(formationA, out int[]? restrained) && Array.IndexOf(restrained, formationB) >= 0;

    private void ReadFormations()
    {
        foreach (string[] row in DesignDataLoader.Load("Assets/Res/Config/Formation.txt"))
        {
            if (TableRow.HasCells(row, FormationData.Columns, "Formation"))
                _formationConfig.Add(new FormationData(row));
        }
        if (_formationConfig.Count == 0)
            Log.Error("Formation: no rows, so no troop can be made");
    }

    private void ReadLevels()
    {
        foreach (string[] row in DesignDataLoader.Load("Assets/Res/Config/TroopLevel.txt"))
        {
            if (!TableRow.HasCells(row, TroopLevelData.Columns, "TroopLevel"))
                continue;
            var level = new TroopLevelData(row);
            if (!_troopLevelConfig.TryAdd(level.Level, level))
                Log.Error($"TroopLevel: level {level.Level} stands twice, the first row counts");
            MaxLevel = int.Max(MaxLevel, level.Level);
        }
    }

    private void ReadSuppressions()
    {
        foreach (string[] row in DesignDataLoader.Load("Assets/Res/Config/RestraintFormatDef.txt"))
        {
            if (!TableRow.HasCells(row, 2, "RestraintFormatDef"))
                continue;
            StringUtils.Parse(row[0], out int id);
            StringUtils.Parse(row[1], out int[]? restrained, ',');
            if (restrained is { Length: > 0 } && !_suppression.TryAdd(id, restrained))
                Log.Error($"RestraintFormatDef: formation {id} stands twice, the first row counts");
        }
    }
}
#endif

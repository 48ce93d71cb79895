namespace CSCommon.TowerDefence.Data;

/// <summary>The design tables of tower defence.</summary>
public class TowerDefenceManager
{
    public TowerDefenceItemDef? GetTowerDefenceItemDef(int id) => null;

    public TowerDefenceLevelDef? GetTowerDefenceLevelDef(int id, int level) => null;

    public TowerDefenceWayPointDef? GetWayPointConfig(int id) => null;

    /// <summary>All monster groups of a stage, each once.</summary>
    public HashSet<int> GetMonsterGroupIdsByChapterId(int chapterId) => [];

    /// <summary>The monster groups of a round, by way.</summary>
    public Dictionary<int, List<int>> GetSpawnPointsMonsterByWave(int chapterId, int wave) => [];
}

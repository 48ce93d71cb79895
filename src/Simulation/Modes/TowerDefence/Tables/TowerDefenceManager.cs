namespace CSCommon.TowerDefence.Data;

/// <summary>The design tables of tower defence.</summary>
public class TowerDefenceManager
{
    private TowerDefenceFactory _factory = null!;

    public TowerDefenceManager() => Init();

    public void Init() => _factory = new TowerDefenceFactory();

    public TowerDefenceDef? GetStageConfig(int id) => _factory.GetStageConfig(id);

    /// <summary>The rows of a wave group, in the order of the table.</summary>
    public List<TowerDefenceMonsterGroupDef>? GetWaveConfig(int groupId) => _factory.GetWaveConfig(groupId);

    public TowerDefenceWayPointDef? GetWayPointConfig(int id) => _factory.GetWayPointConfig(id);

    /// <summary>All monster groups of a stage, each once.</summary>
    public HashSet<int> GetMonsterGroupIdsByChapterId(int chapterId) => _factory.GetMonsterGroupIdsByChapterId(chapterId);

    public HashSet<int> GetMonsterGroupIdsByChapterIdAndDay(int chapterId, int day) =>
        _factory.GetMonsterGroupIdsByChapterIdAndDay(chapterId, day);

    /// <summary>The ways on which a stage's monsters come.</summary>
    public List<int> GetSpawnPointsByChapterId(int chapterId) => _factory.GetSpawnPointsByChapterId(chapterId);

    /// <summary>The monster groups of a round, by way.</summary>
    public Dictionary<int, List<int>> GetSpawnPointsMonsterByWave(int chapterId, int wave) =>
        _factory.GetSpawnPointsMonsterByWave(chapterId, wave);

    public TowerDefenceItemDef? GetTowerDefenceItemDef(int id) => _factory.GetTowerDefenceItemDef(id);

    public TowerDefenceItemDef? FindTowerDefenceItemDef(int id) => _factory.FindTowerDefenceItemDef(id);

    public TowerDefenceLevelDef? GetTowerDefenceLevelDef(int id, int level) => _factory.GetTowerDefenceLevelDef(id, level);

    public bool IsMaxLevel(int id, int level) => GetTowerDefenceLevelDef(id, level + 1) == null;

    public int GetItemLevelMaxHp(int id, int level) => GetTowerDefenceLevelDef(id, level)?.MaxHp ?? 1;

    public TowerDefenceTempHeroDef? GetTowerDefenceTempHeroDef(int id) => _factory.GetTowerDefenceTempHeroDef(id);

    public TDFlairDef? GetTDFlairDef(int id) => _factory.GetTDFlairDef(id);

    public List<PworldRoomSlotDef> GetPworldRoomSlotByBuildType(int type) => _factory.GetPworldRoomSlotByBuildType(type);

    public TowerDefenceEventDef? GetTowerDefenceEventDef(int id) => _factory.GetTowerDefenceEventDef(id);

    /// <summary>The scaling row for a player with this share of the recommended power; 0 for none.</summary>
    public int GetGetRecommendFightScaling(int group, fix ratio) => _factory.GetGetRecommendFightScaling(group, ratio);
}

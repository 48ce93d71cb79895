namespace CSCommon.TowerDefence.Data;

/// <summary>The design tables of tower defence, read all at once.</summary>
public class TowerDefenceManager
{
    private const string MissingStage = "找不到关卡配置， id：";
    private const int AllDays = int.MinValue;

    private readonly Dictionary<int, List<TowerDefenceStageDef>> _towerDefenceStageDef;
    private readonly Dictionary<int, List<TowerDefenceMonsterGroupDef>> _waveConfig;
    private readonly Dictionary<int, TowerDefenceWayPointDef> _wayPointConfig;
    private readonly Dictionary<int, TowerDefenceDef> _towerDefenceDef;
    private readonly Dictionary<int, TowerDefenceItemDef> _towerDefenceItemConfig;
    private readonly Dictionary<int, List<TowerDefenceLevelDef>> _towerDefenceLevelDic;
    private readonly Dictionary<int, TowerDefenceTempHeroDef> _towerDefenceTempHeroConfig;
    private readonly Dictionary<int, TDFlairDef> _tdFlairConfig;
    private readonly Dictionary<int, PworldRoomSlotDef> _pworldRoomSlotConfig;
    private readonly Dictionary<int, TowerDefenceEventDef> _towerDefenceEventDic;
    private readonly Dictionary<int, RecommendFightScalingDef> _recommendFightScalingDic;

    public TowerDefenceManager()
    {
        _towerDefenceStageDef = Grouped(
            DesignRows.Read("TowerDefenceStageDef", TowerDefenceStageDef.Columns, cells => new TowerDefenceStageDef(cells)), row => row.ID);
        _waveConfig = WaveRow.Group(DesignRows.Read(
            "TowerDefenceMonsterGroupDef", TowerDefenceMonsterGroupDef.Columns, cells => new TowerDefenceMonsterGroupDef(cells)));
        _wayPointConfig = Keyed(
            DesignRows.Read("TowerDefenceWayPointDef", TowerDefenceWayPointDef.Columns, cells => new TowerDefenceWayPointDef(cells)), row => row.Id);
        _towerDefenceDef = Keyed(DesignRows.Read("TowerDefenceDef", TowerDefenceDef.Columns, cells => new TowerDefenceDef(cells)), row => row.ID);
        AttachRounds();
        _towerDefenceItemConfig = Keyed(
            DesignRows.Read("TowerDefenceItemDef", TowerDefenceItemDef.Columns, cells => new TowerDefenceItemDef(cells)), row => row.Id);
        _towerDefenceLevelDic = Grouped(
            DesignRows.Read("TowerDefenceLevelDef", TowerDefenceLevelDef.Columns, cells => new TowerDefenceLevelDef(cells)), row => row.CheckId);
        foreach (List<TowerDefenceLevelDef> levels in _towerDefenceLevelDic.Values)
            BattleSort.Sort(levels, (a, b) => a.Level - b.Level);
        _towerDefenceTempHeroConfig = Keyed(
            DesignRows.Read("TowerDefenceTempHeroDef", TowerDefenceTempHeroDef.Columns, cells => new TowerDefenceTempHeroDef(cells)), row => row.Id);
        _tdFlairConfig = Keyed(DesignRows.Read("TDFlairDef", TDFlairDef.Columns, cells => new TDFlairDef(cells)), row => row.ID);
        _pworldRoomSlotConfig = Keyed(
            DesignRows.Read("PworldRoomSlotDef", PworldRoomSlotDef.Columns, cells => new PworldRoomSlotDef(cells)), row => row.ID);
        _towerDefenceEventDic = Keyed(
            DesignRows.Read("PworldRoomEventDef", TowerDefenceEventDef.Columns, cells => new TowerDefenceEventDef(cells)), row => row.Id);
        _recommendFightScalingDic = Keyed(
            DesignRows.Read("RecommendFightScalingDef", RecommendFightScalingDef.Columns, cells => new RecommendFightScalingDef(cells)), row => row.ID);
    }

    /// <summary>Of rows with the same key the last one counts.</summary>
    private static Dictionary<int, T> Keyed<T>(List<T> rows, Func<T, int> key)
    {
        Dictionary<int, T> map = [];
        foreach (T row in rows)
            map[key(row)] = row;
        return map;
    }

    private static Dictionary<int, List<T>> Grouped<T>(List<T> rows, Func<T, int> key)
    {
        Dictionary<int, List<T>> map = [];
        foreach (T row in rows)
        {
            if (!map.TryGetValue(key(row), out List<T>? group))
                map.Add(key(row), group = []);
            group.Add(row);
        }
        return map;
    }

    private static T? Find<T>(Dictionary<int, T> map, int id, string missing) where T : class
    {
        if (map.TryGetValue(id, out T? row))
            return row;
        Log.Error(missing + id);
        return null;
    }

    private void AttachRounds()
    {
        foreach (TowerDefenceDef stage in _towerDefenceDef.Values)
        {
            if (_towerDefenceStageDef.TryGetValue(stage.ID, out List<TowerDefenceStageDef>? rounds))
                stage.TowerDefenceStageData = rounds;
            else
                Log.Error($"TowerDefenceStageDef.txt not found id {stage.ID}");
        }
    }

    public TowerDefenceDef? GetStageConfig(int id) => Find(_towerDefenceDef, id, MissingStage);

    /// <summary>The rows of a wave group, in the order of the table.</summary>
    public List<TowerDefenceMonsterGroupDef>? GetWaveConfig(int groupId) => Find(_waveConfig, groupId, "找不到塔防波次配置， id：");

    public TowerDefenceWayPointDef? GetWayPointConfig(int id) => Find(_wayPointConfig, id, "找不到 公会守卫战路径配置， id：");

    /// <summary>Visits what each way brings on a day of the stage, or on all of them.</summary>
    private void VisitWaves(int chapterId, int day, Action<int, int[]> visit)
    {
        if (Find(_towerDefenceStageDef, chapterId, MissingStage) is not { } rounds)
            return;
        foreach (TowerDefenceStageDef round in rounds)
        {
            if ((day != AllDays && round.Round != day) || !_waveConfig.TryGetValue(round.WaveGroup, out List<TowerDefenceMonsterGroupDef>? waves))
                continue;
            foreach (TowerDefenceMonsterGroupDef wave in waves)
            {
                foreach ((int way, int[] groups) in wave.MonsterGroup)
                    visit(way, groups);
            }
        }
    }

    /// <summary>All monster groups of a stage, each once.</summary>
    public HashSet<int> GetMonsterGroupIdsByChapterId(int chapterId) => GetMonsterGroupIdsByChapterIdAndDay(chapterId, AllDays);

    public HashSet<int> GetMonsterGroupIdsByChapterIdAndDay(int chapterId, int day)
    {
        HashSet<int> ids = [];
        VisitWaves(chapterId, day, (_, groups) => ids.UnionWith(groups));
        return ids;
    }

    /// <summary>The ways on which a stage's monsters come.</summary>
    public List<int> GetSpawnPointsByChapterId(int chapterId)
    {
        List<int> ways = [];
        VisitWaves(chapterId, AllDays, (way, _) => AddOnce(ways, way));
        return ways;
    }

    /// <summary>The monster groups of a round, by way.</summary>
    public Dictionary<int, List<int>> GetSpawnPointsMonsterByWave(int chapterId, int wave)
    {
        Dictionary<int, List<int>> ways = [];
        VisitWaves(chapterId, wave, (way, groups) =>
        {
            if (!ways.TryGetValue(way, out List<int>? ids))
                ways.Add(way, ids = []);
            foreach (int id in groups)
                AddOnce(ids, id);
        });
        return ways;
    }

    private static void AddOnce(List<int> list, int value)
    {
        if (!list.Contains(value))
            list.Add(value);
    }

    public TowerDefenceItemDef? GetTowerDefenceItemDef(int id) => Find(_towerDefenceItemConfig, id, "找不到 塔防建造单位， id：");

    /// <summary>Most units have no row, and that is no fault.</summary>
    public TowerDefenceItemDef? FindTowerDefenceItemDef(int id) => _towerDefenceItemConfig.GetValueOrDefault(id);

    public TowerDefenceLevelDef? GetTowerDefenceLevelDef(int id, int level) =>
        _towerDefenceLevelDic.TryGetValue(id, out List<TowerDefenceLevelDef>? levels) ? levels.Find(row => row.Level == level) : null;

    public TowerDefenceTempHeroDef? GetTowerDefenceTempHeroDef(int id) =>
        Find(_towerDefenceTempHeroConfig, id, "找不到关卡见习武将配置， id：");

    public TDFlairDef? GetTDFlairDef(int id) => Find(_tdFlairConfig, id, "找不到TD天赋配置， id：");

    public List<PworldRoomSlotDef> GetPworldRoomSlotByBuildType(int type)
    {
        List<PworldRoomSlotDef> slots = [];
        foreach (PworldRoomSlotDef slot in _pworldRoomSlotConfig.Values)
        {
            if (slot.BuildType == type)
                slots.Add(slot);
        }
        return slots;
    }

    public TowerDefenceEventDef? GetTowerDefenceEventDef(int id) => Find(_towerDefenceEventDic, id, "找不到TD事件配置， id：");

    public RecommendFightScalingDef[] GetRecommendFightScalingDefByGroup(int group)
    {
        List<RecommendFightScalingDef> bands = [];
        foreach (RecommendFightScalingDef band in _recommendFightScalingDic.Values)
        {
            if (band.ScalingGroup == group)
                bands.Add(band);
        }
        return [.. bands];
    }

    /// <summary>The scaling row for a player with this share of the recommended power; 0 for none.</summary>
    public int GetGetRecommendFightScaling(int group, fix ratio)
    {
        fix share = ratio * Properties.Scale;
        foreach (RecommendFightScalingDef band in GetRecommendFightScalingDefByGroup(group))
        {
            if (band.RatioMin <= share && share < band.RatioMax)
                return band.ProperScalingId;
        }
        return 0;
    }

    public bool IsMaxLevel(int id, int level) => GetTowerDefenceLevelDef(id, level + 1) == null;

    public int GetItemLevelMaxHp(int id, int level) => GetTowerDefenceLevelDef(id, level)?.MaxHp ?? 1;
}

namespace CSCommon.WildMonster;

/// <summary>The monster groups of the battle, in the order they came, and the table they are made from.</summary>
public class WildMonsterManager
{
    private readonly ObjectPool<MonsterGroupData> _groups = new();
    private WildMonsterFactory _factory = null!;

    public WildMonsterManager() => Init();

    public void Init() => _factory = new WildMonsterFactory();

    /// <summary>The dead among them stay for a while.</summary>
    public List<MonsterGroupData> Groups => _groups.Content;

    public List<MonsterGroupConfig>? GetMonsterGroupConfig(int groupId) => _factory.GetMonsterGroupConfig(groupId);

    /// <summary>A group without monsters.</summary>
    public MonsterGroupData AddMonsterGroup(uint id, int camp, MonsterGroupConfig config, fix3 spawnPoint)
    {
        MonsterGroupData group = _groups.Add();
        group.Clear();
        group.Id = id;
        group.Camp = camp;
        group.Config = config;
        group.Position = spawnPoint;
        return group;
    }

    public void RemoveMonsterGroup(MonsterGroupData group) => _groups.Remove(group);

    /// <summary>The group of another camp that is nearest to a point; of equally near ones the oldest.</summary>
    public MonsterGroupData? FindNearestEnemy(fix3 center, int camp)
    {
        MonsterGroupData? nearest = null;
        fix nearestDistance = fix.MaxValue;
        for (int i = 0; i < Groups.Count; i++)
        {
            MonsterGroupData group = Groups[i];
            if (group.Camp == camp)
                continue;
            fix distance = (group.Position - center).lengthSquared;
            if (nearest != null && distance >= nearestDistance)
                continue;
            nearest = group;
            nearestDistance = distance;
        }
        return nearest;
    }

    public void Clear() => _groups.Reset();
}

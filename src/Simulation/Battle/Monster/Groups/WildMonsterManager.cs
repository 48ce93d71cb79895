namespace CSCommon.WildMonster;

/// <summary>The monster groups of the battle, in the order they came, and the table they are made from.</summary>
public class WildMonsterManager
{
    private readonly Queue<int> _freeNumbers = [];
    private int _numbers;
    private WildMonsterFactory _factory = null!;

    public WildMonsterManager() => Init();

    public void Init() => _factory = new WildMonsterFactory();

    /// <summary>The dead among them stay for a while.</summary>
    public List<MonsterGroupData> Groups { get; } = [];

    public List<MonsterGroupConfig>? GetMonsterGroupConfig(int groupId) => _factory.GetMonsterGroupConfig(groupId);

    /// <summary>A group without monsters.</summary>
    public MonsterGroupData AddMonsterGroup(uint id, int camp, MonsterGroupConfig config, fix3 spawnPoint)
    {
        // The position reads the radii of the row.
        int number = _freeNumbers.TryDequeue(out int free) ? free : ++_numbers;
        var group = new MonsterGroupData { Id = id, ReusedNumber = number, Camp = camp, Config = config, Position = spawnPoint };
        Groups.Add(group);
        return group;
    }

    public void RemoveMonsterGroup(MonsterGroupData group)
    {
        if (Groups.Remove(group))
            _freeNumbers.Enqueue(group.ReusedNumber);
    }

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

    public void Clear()
    {
        Groups.Clear();
        _freeNumbers.Clear();
        _numbers = 0;
    }
}

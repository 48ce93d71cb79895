using CSCommon.WildMonster.Data;

namespace CSCommon.WildMonster;

public class WildMonsterManager
{
    /// <summary>The living groups.</summary>
    public List<MonsterGroupData> Groups { get; } = [];

    /// <summary>The group of another camp that is nearest to a point.</summary>
    public MonsterGroupData? FindNearestEnemy(fix3 center, int camp) => null;

    public List<MonsterGroupConfig>? GetMonsterGroupConfig(int groupId) => null;
}

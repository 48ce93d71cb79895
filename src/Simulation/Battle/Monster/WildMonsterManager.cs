using CSCommon.WildMonster.Data;

namespace CSCommon.WildMonster;

public class WildMonsterManager
{
    /// <summary>The living groups.</summary>
    public List<MonsterGroupData> Groups { get; } = [];

    public List<MonsterGroupConfig>? GetMonsterGroupConfig(int groupId) => null;
}

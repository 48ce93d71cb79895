using CSCommon.WildMonster.Data;

namespace CSCommon.WildMonster;

public class WildMonsterManager
{
    public List<MonsterGroupConfig>? GetMonsterGroupConfig(int groupId) => null;
}

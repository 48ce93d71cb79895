namespace CSCommon.WildMonster.Data;

/// <summary>The monster group table. Several rows may have one id: each of them is a group.</summary>
public class WildMonsterFactory
{
    private readonly GroupedTable<MonsterGroupConfig> _groupConfig =
        new("MonsterGroup", MonsterGroupConfig.Columns, cells => new MonsterGroupConfig(cells));

    /// <summary>The rows of an id in the order of the table.</summary>
    public List<MonsterGroupConfig>? GetMonsterGroupConfig(int id) => _groupConfig.Find(id, "找不到怪物组配置 ");
}

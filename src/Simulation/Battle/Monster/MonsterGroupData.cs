using CSCommon.GroupAdapter.Data;
using CSCommon.TowerDefence.Data;

namespace CSCommon.WildMonster.Data;

/// <summary>A group of wild monsters.</summary>
public abstract class MonsterGroupData : GroupData
{
    public override int Type => TypeEnum.Monster;

    /// <summary>The row that the group was made from.</summary>
    public MonsterGroupConfig Config { get; set; } = new();

    public TowerDefenceMonsterGroupDef.DamageInfo? DamageExt { get; set; }
}

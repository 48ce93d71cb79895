using CSCommon.GroupAdapter.Data;
using CSCommon.TowerDefence.Data;

namespace CSCommon.WildMonster.Data;

/// <summary>A group of wild monsters.</summary>
public abstract class MonsterGroupData : GroupData
{
    public override int Type => TypeEnum.Monster;

    public TowerDefenceMonsterGroupDef.DamageInfo? DamageExt { get; set; }
}

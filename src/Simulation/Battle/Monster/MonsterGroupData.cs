using CSCommon.GroupAdapter.Data;

namespace CSCommon.WildMonster.Data;

/// <summary>A group of wild monsters.</summary>
public abstract class MonsterGroupData : GroupData
{
    public override int Type => TypeEnum.Monster;
}

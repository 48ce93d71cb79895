using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Gives the troops on it the soldiers back that they lost, one after the other.</summary>
public class BuildingAltar : BuildingBase
{
    private readonly GroupClocks _groups = new();
    private SoldierSpawnerProxy _soldierSpawnerProxy = null!;

    public override int ParamCount => 1;

    private fix Interval => Data.Params[0];

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _soldierSpawnerProxy = proxy.RetrieveProxy<SoldierSpawnerProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _groups.Clear();
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        foreach (GroupData group in NearbyGroup)
        {
            if (group is not TroopData { IsAttacking: false, DeadSoldierStar.Count: > 0 } troop
                || !_groups.IsDue(troop, deltaTime, Interval))
            {
                continue;
            }
            troop.DeadSoldierStar.Dequeue();
            _soldierSpawnerProxy.SpawnSoldier(troop, 1, Config.EffectSpawnSoldier);
        }
        return false;
    }

    protected override void GroupEnter(GroupData group)
    {
        base.GroupEnter(group);
        _groups.Start(group);
    }

    protected override void GroupExit(GroupData group)
    {
        base.GroupExit(group);
        _groups.Stop(group);
    }
}

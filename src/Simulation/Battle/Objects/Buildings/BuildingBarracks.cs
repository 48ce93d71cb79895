using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Trains soldiers for the troop that holds it, until it has no more.</summary>
public class BuildingBarracks : BuildingBase
{
    private SoldierSpawnerProxy _soldierSpawnerProxy = null!;
    private TroopData? _owner;
    private fix _batchElapse;
    private int _count;

    public override int ParamCount => 3;

    private fix Interval => Data.Params[0];

    private int CountPerInterval => fix.FloorToInt(Data.Params[1]);

    /// <summary>Soldiers that it gives in its life.</summary>
    public int MaxCount => fix.FloorToInt(Data.Params[2]);

    /// <summary>The first troop that entered and is still inside.</summary>
    public GroupData? Owner => _owner;

    /// <summary>Soldiers it can still give.</summary>
    public int LeftCount => MaxCount - _count;

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _soldierSpawnerProxy = proxy.RetrieveProxy<SoldierSpawnerProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _owner = null;
        _count = 0;
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        if (_owner == null || !IsDue(ref _batchElapse, deltaTime, Interval) || !Train(_owner))
            return false;
        AllGroupsExit();
        return true;
    }

    /// <summary>True when that was the last soldier.</summary>
    private bool Train(TroopData owner)
    {
        int batch = CountPerInterval * int.Max(1, owner.BarracksTimes);
        for (int i = 0; i < batch; i++)
        {
            SoldierData? soldier = _soldierSpawnerProxy.SpawnSoldier(owner, Position, Config.EffectSpawnSoldier);
            if (soldier == null)
                return false;
            _soldierSpawnerProxy.DispatchEvent(MEventType.RoleFlash, soldier);
            _count++;
            HostLuaBridge.UpdateBarracksSoldiers(Id, LeftCount);
            if (_count == MaxCount)
                return true;
        }
        return false;
    }

    protected override void GroupEnter(GroupData group)
    {
        if (group is not TroopData troop)
            return;
        base.GroupEnter(group);
        if (_owner != null)
            return;
        _owner = troop;
        _batchElapse = fix.Zero;
        HostLuaBridge.OccupyBarracks(Id, group.Id);
    }

    protected override void GroupExit(GroupData group)
    {
        if (group is not TroopData)
            return;
        base.GroupExit(group);
        if (_owner != group)
            return;
        HostLuaBridge.LeaveBarracks(Id, group.Id);
        _owner = null;
    }
}

using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>
/// Slows who stands in it and stuns them again and again. As long as its tower stands, it throws soldiers to the troops
/// inside.
/// </summary>
public class BuildingQuicksand : BuildingBase
{
    private readonly ObjectPool<SandInfo> _groups = new();
    private SoldierSpawnerProxy _soldierSpawnerProxy = null!;
    private fix _towerAge;
    private bool _towerRemoved;

    /// <summary>A group in the sand.</summary>
    public class SandInfo
    {
        public GroupData Group = null!;
        public fix FreezeElapse;
        public bool IsFreeze;
        public fix SpawnSoldierElapse;
    }

    public override int ParamCount => 6;

    public bool HasTower => !_towerRemoved;

    /// <summary>Added to the speed scale.</summary>
    private fix SpeedChange => Data.Params[0];

    private fix TriggerFreezeTime => Data.Params[1];

    /// <summary>0 for no stun.</summary>
    private fix FreezeTime => Data.Params[2];

    /// <summary>Seconds between two throws.</summary>
    public fix TriggerSpawnSoldierTime => Data.Params[3];

    private int SpawnSoldiers => fix.FloorToInt(Data.Params[4]);

    private fix TowerLifeTime => Data.Params[5];

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _soldierSpawnerProxy = proxy.RetrieveProxy<SoldierSpawnerProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        for (int i = _groups.Count - 1; i >= 0; i--)
            DiscardImpact(_groups[i]);
        _groups.Clear();
        _towerAge = fix.Zero;
        _towerRemoved = false;
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        bool hadTower = HasTower;
        if (hadTower)
        {
            _towerAge += deltaTime;
            if (_towerAge >= TowerLifeTime)
            {
                _towerRemoved = true;
                GroupAdapter.DispatchEvent(MEventType.RemoveQuicksandTower, this);
            }
        }
        foreach (SandInfo info in _groups)
        {
            Freeze(info, deltaTime);
            if (HasTower)
                ThrowSoldiers(info, deltaTime);
            else if (hadTower && info.Group.IsObserved)
                GroupAdapter.DispatchEvent(MEventType.BuildingTickStop, this);
        }
        return false;
    }

    private void Freeze(SandInfo info, fix deltaTime)
    {
        if (FreezeTime <= fix.Zero)
            return;
        info.FreezeElapse += deltaTime;
        if (info.FreezeElapse < TriggerFreezeTime)
            return;
        if (!info.IsFreeze)
        {
            info.IsFreeze = true;
            GroupAdapter.Stun(info.Group, true);
        }
        else if (info.FreezeElapse >= TriggerFreezeTime + FreezeTime)
        {
            info.FreezeElapse -= TriggerFreezeTime + FreezeTime;
            info.IsFreeze = false;
            GroupAdapter.Stun(info.Group, false);
        }
    }

    private void ThrowSoldiers(SandInfo info, fix deltaTime)
    {
        if (SpawnSoldiers <= 0 || info.Group is not TroopData troop)
            return;
        info.SpawnSoldierElapse += deltaTime;
        if (info.SpawnSoldierElapse < TriggerSpawnSoldierTime)
            return;
        info.SpawnSoldierElapse = fix.Zero;
        _soldierSpawnerProxy.SpawnSoldierWithLaunchEffect(troop, Position, SpawnSoldiers);
        if (troop.IsObserved)
            GroupAdapter.DispatchEvent(MEventType.BuildingTickStart, this);
    }

    protected override void GroupEnter(GroupData group)
    {
        base.GroupEnter(group);
        SandInfo info = _groups.Add();
        info.Group = group;
        info.FreezeElapse = fix.Zero;
        info.IsFreeze = false;
        info.SpawnSoldierElapse = fix.Zero;
        group.ChangeSpeed(SpeedChange);
        if (group.IsObserved && HasTower)
            GroupAdapter.DispatchEvent(MEventType.BuildingTickStart, this);
    }

    protected override void GroupExit(GroupData group)
    {
        base.GroupExit(group);
        if (group.IsObserved && HasTower)
            GroupAdapter.DispatchEvent(MEventType.BuildingTickStop, this);
        int index = _groups.Content.FindIndex(info => info.Group == group);
        if (index < 0)
            return;
        SandInfo info = _groups[index];
        _groups.Remove(index);
        DiscardImpact(info);
    }

    private void DiscardImpact(SandInfo info)
    {
        info.Group.ChangeSpeed(-SpeedChange);
        if (info.IsFreeze)
            GroupAdapter.Stun(info.Group, false);
    }
}

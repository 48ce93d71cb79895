using CSCommon.Building.Data;

namespace CSCommon.Building;

public partial class BuildingProxy
{
    /// <summary>How far a troop sees buildings beyond its view.</summary>
    private static readonly fix ViewMargin = fix.Two;

    /// <summary>The buildings of a kind in order of placement; none when there never was one.</summary>
    public List<BuildingBase>? GetBuilding(BuildingData.TypeEnum type) => _buildings[(int)type];

    public BuildingBase? GetBuilding(int id) => _allBuildingDic.GetValueOrDefault(id);

    public bool IsContaisBuilding(BuildingData.TypeEnum type) => GetBuilding(type) is { Count: > 0 };

    public BuildingSlot? GetBuildingSlotBySlotId(int slotId)
    {
        if (GetBuilding(BuildingData.TypeEnum.BuildSlot) is not { } slots)
            return null;
        foreach (BuildingBase building in slots)
        {
            if (building is BuildingSlot slot && slot.SlotId == slotId)
                return slot;
        }
        return null;
    }

    /// <summary>The slot of a hero tower.</summary>
    public BuildingSlot? GetHeroBelongBuildingSlot(int standBuildId) =>
        GetBuilding(standBuildId) is BuildingHeroTower tower ? GetBuildingSlotBySlotId(tower.BelongSlotId) : null;

    /// <summary>The player's slots where something stands.</summary>
    public List<BuildingSlot> GetAllAliveSlotIdsByPlayerUin(uint uin)
    {
        List<BuildingSlot> result = [];
        if (GetBuilding(BuildingData.TypeEnum.BuildSlot) is not { } slots)
            return result;
        foreach (BuildingBase building in slots)
        {
            if (building is BuildingSlot { IsOccupied: true } slot && slot.OccupyPlayerUin == uin)
                result.Add(slot);
        }
        return result;
    }

    public RoleData? GetSlotOccupyRole(int slotId) =>
        GetBuildingSlotBySlotId(slotId) is { IsOccupied: true } slot ? _roleProxy.Manager.GetRole(slot.TriggerId) : null;

    /// <summary>In tower defence the player's main leader and who stands in the player's slots, else all units.</summary>
    public List<RoleData> GetAllRolesByPlayerUin(uint uin)
    {
        List<RoleData> roles = [];
        if (_stageProxy.IsTowerDefence)
        {
            if (_troopsProxy.Manager.GetTroopData(uin)?.MainLeader is { } leader)
                roles.Add(leader);
            foreach (BuildingSlot slot in GetAllAliveSlotIdsByPlayerUin(uin))
            {
                if (_roleProxy.Manager.GetRole(slot.TriggerId) is { } role)
                    roles.Add(role);
            }
            return roles;
        }
        foreach (GroupData group in _groupAdapterProxy.Manager.GroupList)
        {
            if (group.OwnerUin == uin)
                roles.AddRange(group.GetAllRoles());
        }
        return roles;
    }

    public BuildingSpringWater? FindNearestSpringWater(TroopData troop) =>
        FindInView(BuildingData.TypeEnum.SpringWater, troop) as BuildingSpringWater;

    public BuildingBarracks? FindNearestBarracks(TroopData troop) =>
        FindInView(BuildingData.TypeEnum.Barracks, troop) as BuildingBarracks;

    /// <summary>Only one that still has its tower.</summary>
    public BuildingQuicksand? FindNearestQuicksand(TroopData troop) =>
        FindInView(BuildingData.TypeEnum.Quicksand, troop) is BuildingQuicksand { HasTower: true } sand ? sand : null;

    /// <summary>The one placed first of those that the troop sees.</summary>
    private BuildingBase? FindInView(BuildingData.TypeEnum type, TroopData troop)
    {
        if (GetBuilding(type) is not { Count: > 0 } buildings)
            return null;
        RectFix view = troop.Formation.GetViewRect(troop.Position);
        view = new RectFix(view.x - ViewMargin, view.y - ViewMargin, view.width + ViewMargin, view.height + ViewMargin);
        foreach (BuildingBase building in buildings)
        {
            if (view.Contains(new fix2(building.Position.x, building.Position.z)))
                return building;
        }
        return null;
    }

    /// <summary>Takes away what stands in a slot; false when nothing was there to take.</summary>
    public bool RemoveSlotStand(uint uin, int slotId)
    {
        if (GetBuildingSlotBySlotId(slotId) is not { IsOccupied: true } slot)
            return false;
        if (slot.InteractType is InteractType.MeleeHeroSlot or InteractType.RangedHeroSlot)
        {
            if (_troopsProxy.Manager.GetTroopData(slot.OccupyUnitId) is { } troop)
            {
                _troopsProxy.Manager.GetTroopData(uin)?.ChildTroopData.Remove(troop);
                _troopsProxy.RemoveAliveTroop(troop);
                _roleProxy.ForgetFallen(troop.Id);
                return true;
            }
        }
        else if (_roleProxy.Manager.GetRole(slot.OccupyUnitId) is { Group: MonsterGroupData group } role)
        {
            _wildMonsterProxy.RemoveMonsterGroup(group);
            TriggerDie(role);
            return true;
        }
        slot.ClearOccupy();
        return false;
    }
}

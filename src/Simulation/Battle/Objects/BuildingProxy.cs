using CSCommon.Building.Category;
using CSCommon.Building.Data;
using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Building;

public class BuildingProxy(GameFacade facade) : Proxy(facade, nameof(BuildingProxy))
{
    public BuildingSlot? GetBuildingSlotBySlotId(int slotId) => null;

    public List<RoleData> GetAllRolesByPlayerUin(uint uin) => [];

    public void HeroDie(HeroData hero)
    {
    }

    public void SpawnHeroSlotBuilding(uint ownerId, CSCommon.Map.InteractUnitData slot)
    {
    }

    public void AddBuildingGroups(int[] groupIds)
    {
    }

    /// <summary>The buildings of a kind in order of placement; none when there never was one.</summary>
    public List<BuildingBase>? GetBuilding(BuildingData.TypeEnum type) => null;

    public BuildingSpringWater? FindNearestSpringWater(TroopData troop) => null;

    public BuildingBarracks? FindNearestBarracks(TroopData troop) => null;

    public BuildingQuicksand? FindNearestQuicksand(TroopData troop) => null;

    /// <summary>Takes away what stands in a slot; false when it was empty.</summary>
    public bool RemoveSlotStand(uint uin, int slotId) => false;

    /// <summary>Some buildings stand while a certain monster lives.</summary>
    public void AddMonster(MonsterData monster)
    {
    }

    public void MonsterDie(MonsterData monster)
    {
    }

    public override void Clear()
    {
    }
}

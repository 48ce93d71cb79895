using CSCommon.Building.Data;
using CSCommon.Role.Data;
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

    /// <summary>Takes away what stands in a slot; false when it was empty.</summary>
    public bool RemoveSlotStand(uint uin, int slotId) => false;

    public override void Clear()
    {
    }
}

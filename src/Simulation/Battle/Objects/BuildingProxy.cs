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

    public override void Clear()
    {
    }
}

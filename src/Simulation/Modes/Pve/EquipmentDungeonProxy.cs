using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.EquipmentDungeon;

public class EquipmentDungeonProxy(GameFacade facade) : Proxy(facade, nameof(EquipmentDungeonProxy))
{
    public void RoleAddedToGroup(RoleData role)
    {
    }

    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public bool IsGuideMonster(int serialNumber) => false;

    public void PickUpProp(GroupData group, CSCommon.Prop.Data.DropData drop)
    {
    }

    public override void Clear()
    {
    }
}

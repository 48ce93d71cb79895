using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.EquipmentDungeon;

public class EquipmentDungeonProxy(GameFacade facade) : Proxy(facade, nameof(EquipmentDungeonProxy))
{
    public void RoleAddedToGroup(RoleData role)
    {
    }

    public override void Clear()
    {
    }
}

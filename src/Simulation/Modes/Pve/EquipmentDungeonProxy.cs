using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.EquipmentDungeon;

public class EquipmentDungeonProxy(GameFacade facade) : Proxy(facade, nameof(EquipmentDungeonProxy))
{
    public override void Clear()
    {
    }
}

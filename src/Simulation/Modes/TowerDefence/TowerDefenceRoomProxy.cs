using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDefenceRoom;

public class TowerDefenceRoomProxy(GameFacade facade) : Proxy(facade, nameof(TowerDefenceRoomProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDefenceRoom;

public class TowerDefenceRoomProxy(GameFacade facade) : Proxy(facade, nameof(TowerDefenceRoomProxy))
{
    public void OnPworldRoomInfo(Protocol.CsPworldRoomInfo roomInfo)
    {
    }

    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDefenceRoom;

public class TowerDefenceRoomProxy(GameFacade facade) : Proxy(facade, nameof(TowerDefenceRoomProxy))
{
    public void OnPworldRoomInfo(Protocol.CsPworldRoomInfo roomInfo)
    {
    }

    /// <summary>A member's place in the room.</summary>
    public int GetRoomIndex(uint uin) => 0;

    /// <summary>What a member has built on a slot.</summary>
    public Protocol.CsPworldBuildOne? GetBuildInfo(uint uin, int slotId) => null;

    public Protocol.CsPworldRoomOne? GetRoomOne(uint uin) => null;

    public List<Protocol.CsPworldBuildOne> GetAllBuildInfo(uint uin) => [];

    public override void Clear()
    {
    }
}

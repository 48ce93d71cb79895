using Protocol;

namespace CSCommon.GoldDungeon;

/// <summary>Tower defence for gold: who loses has won as well.</summary>
public class GoldDungeonProxy(GameFacade facade) : TowerDefenceProxy(facade)
{
    protected override void SetReqInfo(CsPworldLeaveRoom result)
    {
        result.Win = true;
        SetLeaveReqData(result);
    }
}

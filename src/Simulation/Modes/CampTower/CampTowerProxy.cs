using CSCommon.CampTower.Data;
using Protocol;

namespace CSCommon.CampTower;

/// <summary>One floor of the camp's tower: the player's troop against a robot.</summary>
public class CampTowerProxy(GameFacade facade) : AutoBattleProxy<CampTowerData>(facade)
{
    private int _dungeonId;
    private CampTowerManager? _manager;
    private CsPworldLeaveTowerCamp _csTower = new();

    public CampTowerManager Manager => _manager ??= new();
    public override long Power => Current?.Power ?? 0;
    protected override string ReentryText => "请先退出当前副本， 当前副本Id: " + Current?.Id;

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _dungeonId = msgBody.Req?.DefId ?? 0;
        // The last battle's result may still be on its way.
        _csTower = new() { DefId = _dungeonId };
    }

    protected override CampTowerData? FindConfig() => Manager.GetTowerConfig(_dungeonId);

    protected override void CreateTroops()
    {
        StageProxy.CreatePlayer(StageProxy.InitialSoldiers, false, false);
        if (TroopsProxy.Manager.Troops is [var climber, ..])
            MyTroops.Add(climber);
        CampTowerData floor = Current!;
        TroopData? robot = CreateRobot(
            StageProxy.AllocRobotName(), Config.RedCamp, floor.RobotId, floor.Power, 1, fix.Pi + fix.PiOver2, StageProxy.InitialSoldiers);
        if (robot != null)
            EnemyTroops.Add(robot);
    }

    public override void TroopDie(TroopData troop) => GameOver(MyTroopLives);

    protected override void GameOver(bool isWin)
    {
        _csTower.Star = isWin ? 1 : 0;
        StageProxy.GameOver(_csTower);
    }
}

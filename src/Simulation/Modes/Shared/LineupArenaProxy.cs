using Protocol;

namespace CSCommon.Stage;

/// <summary>The arenas in which line-ups meet all at once; the opponent may be a row of robots.</summary>
public abstract class LineupArenaProxy(GameFacade facade) : LineupBattleProxy(facade)
{
    private int _robotId;
    private ArenaTopRobotData? _robot;

    public override bool ReportsHeroDeaths => true;

    public override void Clear()
    {
        base.Clear();
        _robotId = 0;
        _robot = null;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => _robotId = msgBody.Req?.AidefId ?? 0;

    protected abstract ArenaTopRobotData? FindRobot(int id);

    protected abstract DuelPlusProxy.DuelConfig CreateConfig();

    protected override DuelPlusProxy.DuelConfig FindConfig()
    {
        _robot = _robotId == 0 ? null : FindRobot(_robotId);
        return CreateConfig();
    }

    protected override void CreateEnemies()
    {
        if (_robot == null)
            base.CreateEnemies();
        else
            CreateRobots(new(Presentation.GetText(_robot.Name), _robot.Province, _robot.HeadId), _robot.RobotId, _robot.Power, Soldiers);
    }
}

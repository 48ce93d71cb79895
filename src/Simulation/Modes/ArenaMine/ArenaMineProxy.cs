/*
 * Fights a series of rounds and gathers them in one leave message. The entry response stores the
 * robot id and starts the message, FindConfig looks the robot up, and CreateTroops makes the first
 * lineup. AddRound appends a record for each round, TroopDie writes the result into it, and
 * GameOver sends the whole message.
 */
using Protocol;

namespace CSCommon.ArenaTop;

/// <summary>The fight for a mine, round by round; the opponent may be a row of robots.</summary>
public class ArenaMineProxy(GameFacade facade) : RoundBattleProxy<ArenaTopData>(facade)
{
    private ArenaTopManager? _manager;
    private ArenaTopRobotData? _robot;
    private CsPworldLeaveArenaMine _csArena = new();
    private int _robotId;

    public ArenaTopManager Manager => _manager ??= new();
    public override bool ReportsHeroDeaths => true;
    protected override string ReentryText => "请先退出当前夺矿竞技场";
    /// <summary>
    /// A robot row brings one lineup for each entry of RobotId; without it the base class decides.
    /// </summary>
    protected override int EnemyLineupCount => _robot?.RobotId?.Length ?? base.EnemyLineupCount;

    public override void Clear()
    {
        base.Clear();
        _robotId = 0;
        _robot = null;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _robotId = msgBody.Req?.AidefId ?? 0;
        _csArena = new();
    }

    protected override ArenaTopData? FindConfig()
    {
        _robot = _robotId == 0 ? null : Manager.GetRobotConfig(_robotId);
        return Manager.Config;
    }

    protected override void CreateTroops()
    {
        CreateOpponents();
        // An empty list would make index 0 fail, so no robot lineup is made then.
        if (_robot is { RobotId.Length: > 0 })
            CreateEnemyLineup(0);
        TakeSides();
    }

    /// <summary>
    /// The lineup counts from 0 and picks both the robot and its share of the power, so it must
    /// stay below the length of RobotId.
    /// </summary>
    protected override TroopData? CreateEnemyLineup(int lineup) => _robot == null
        ? base.CreateEnemyLineup(lineup)
        : CreateRobot(
            new(_robot.Name, _robot.Province, _robot.HeadId), Config.RedCamp, _robot.RobotId![lineup], PowerAt(_robot.Power, lineup), 1,
            SouthwardRotation, StageProxy.InitialSoldiers);

    protected override (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound()
    {
        var round = new CsArenaMineRound();
        _csArena.Rounds.Add(round);
        // These are the lists inside the stored round, so heroes added to them go out with the
        // message.
        return (round.HerosSelf, round.HerosEnemy);
    }

    protected override void RoundStarted() => TellRoundStart(Round);

    public override void TroopDie(TroopData troop)
    {
        bool won = !EnemyTroopLives;
        // Indexes by Round, so AddRound must have run once for each round up to this one. The
        // result is stored and told to the scripts before EndRound moves on.
        _csArena.Rounds[Round].IsWin = won;
        TellRoundEnd(won);
        EndRound();
    }

    public override void TimeUp()
    {
        // Running out of time is told as a loss, whatever lives, and before the base class handles
        // it.
        TellRoundEnd(false);
        base.TimeUp();
    }

    private void TellRoundEnd(bool won) =>
        HostLuaBridge.WaveEnd(Round, (int)(won ? CampaignProxy.WaveResultEnum.Win : CampaignProxy.WaveResultEnum.Lose));

    protected override void GameOver(bool isWin)
    {
        _csArena.IsWin = isWin;
        StageProxy.GameOver(_csArena);
    }
}

/*
 * Fits the top arena into the shared lineup arena: it supplies the duel config for the season, the
 * robots by id and a new record for each round. The rounds gather in one report. Entering the
 * battle starts a fresh report and stores the season, which CreateConfig needs later; the end of
 * the game adds the result and hands the report to the stage.
 */
using Protocol;

namespace CSCommon.ArenaTop;

/// <summary>The top arena; the server says whether its season runs.</summary>
public class ArenaTopProxy(GameFacade facade) : LineupArenaProxy(facade)
{
    private ArenaTopManager? _manager;
    private CsPworldLeaveArenaTop _csArena = new();
    private int _season;

    public ArenaTopManager Manager => _manager ??= new();

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _csArena = new();
        _season = msgBody.NewSeason;
    }

    protected override DuelPlusProxy.DuelConfig CreateConfig() => DuelPlusProxy.CreateConfig(_season);

    protected override ArenaTopRobotData? FindRobot(int id) => Manager.GetRobotConfig(id);

    protected override (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound()
    {
        var round = new CsArenaTopRound();
        _csArena.Rounds.Add(round);
        return (round.HerosSelf, round.HerosEnemy);
    }

    protected override void GameOver(bool isWin)
    {
        _csArena.IsWin = isWin;
        StageProxy.GameOver(_csArena);
    }
}

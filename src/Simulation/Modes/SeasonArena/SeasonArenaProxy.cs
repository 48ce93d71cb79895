/*
 * Adapts the line-up arena to the season by overriding where its configuration and robots come
 * from and how its result is reported. One report gathers the battle: it is begun anew on entry
 * with the ids of the opponent, gains a round with each AddRound, and goes to the stage proxy in
 * GameOver.
 */
using CSCommon.SeasonArena.Data;
using Protocol;

namespace CSCommon.SeasonArena;

/// <summary>The arena of the season.</summary>
public class SeasonArenaProxy(GameFacade facade) : LineupArenaProxy(facade)
{
    private SeasonArenaManager? _manager;
    private CsPworldLeaveArenaSeason _csArena = new();

    public SeasonArenaManager Manager => _manager ??= new();

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _csArena = new() { AiDefId = msgBody.Req?.AidefId ?? 0, UinEnemy = msgBody.Req?.UinEnemy ?? 0 };
    }

    protected override DuelPlusProxy.DuelConfig CreateConfig() => DuelPlusProxy.CreateConfig(1);

    protected override ArenaTopRobotData? FindRobot(int id) => Manager.GetRobotConfig(id);

    protected override (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound()
    {
        var round = new CsArenaSeasonRound();
        _csArena.Rounds.Add(round);
        // These lists belong to the round already in the report, so heroes added to them are
        // reported without another step.
        return (round.HerosSelf, round.HerosEnemy);
    }

    protected override void GameOver(bool isWin)
    {
        _csArena.IsWin = isWin;
        StageProxy.GameOver(_csArena);
    }
}

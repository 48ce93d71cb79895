using CSCommon.Championship.Data;
using Protocol;

namespace CSCommon.Championship;

/// <summary>
/// Two participants in rounds, by one of two rules: the fallen side brings its next line-up until it has none left, or
/// both bring the next one every time and two won rounds decide.
/// </summary>
public class ChampionshipProxy(GameFacade facade) : RoundBattleProxy<ChampionshipData>(facade)
{
    private const int MaxRound = 3;

    private ChampionshipManager? _manager;
    private CsPworldLeaveArenaCham _csChampionShip = new();
    private bool _isEliminationGame;

    public ChampionshipManager Manager => _manager ??= new();
    public override bool KeepsStatistics => false;
    protected override string ReentryText => "请先退出当前锦标赛";

    public override void Clear()
    {
        base.Clear();
        _isEliminationGame = false;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _csChampionShip = new();
        _isEliminationGame = msgBody.ArenaCham is not { TeamMode: true };
    }

    protected override ChampionshipData FindConfig() => Manager.Config;

    /// <summary>The first participant is blue here, whoever watches.</summary>
    protected override void CreateTroops()
    {
        StageProxy.CreatePlayer(StageProxy.InitialSoldiers, false, false);
        TakeSides();
    }

    protected override (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound()
    {
        CsArenaChamRecordRound round = AddRound(false, false);
        return (round.HerosLeft, round.HerosRight);
    }

    private CsArenaChamRecordRound AddRound(bool leftWin, bool rightWin)
    {
        var round = new CsArenaChamRecordRound { LeftWin = leftWin, RightWin = rightWin };
        _csChampionShip.Rounds.Add(round);
        return round;
    }

    public override void TroopDie(TroopData troop)
    {
        CsArenaChamRecordRound round = _csChampionShip.Rounds[Round];
        round.LeftWin = !EnemyTroopLives;
        round.RightWin = !MyTroopLives;
        if (_isEliminationGame)
            EndEliminationRound();
        else
            EndRound();
    }

    private void EndEliminationRound()
    {
        int blue = 0, red = 0;
        foreach (CsArenaChamRecordRound round in _csChampionShip.Rounds)
        {
            if (round.LeftWin)
                blue++;
            else if (round.RightWin)
                red++;
        }
        if (blue > 1)
            GameOver(true, false);
        else if (red > 1)
            GameOver(false, true);
        else if (Round + 1 >= MaxRound)
            GameOver(false, false);
        else
            WaitForNextRound();
    }

    /// <summary>By elimination both sides bring their next line-up; who has none forfeits the round.</summary>
    protected override bool ChangeLineups()
    {
        if (!_isEliminationGame)
            return base.ChangeLineups();
        TroopsProxy.RemoveAllAliveTroops();
        bool blue = HasFormation(0, MyLineupIndex + 1);
        bool red = HasFormation(1, EnemyLineupIndex + 1);
        if (blue && red)
        {
            PrepareMyNextLineup();
            PrepareEnemyNextLineup();
            return true;
        }
        AddRound(blue, red);
        EndEliminationRound();
        return false;
    }

    private bool HasFormation(int participant, int lineup) =>
        lineup < LineupCount(participant) && StageProxy.CsPlayers![participant].Info.Formation[lineup].Fight != 0;

    /// <summary>Who has used fewer line-ups wins, then who is stronger now; rounds won earlier don't count.</summary>
    public override void TimeUp()
    {
        bool isBlueTeamWin = MyLineupIndex == EnemyLineupIndex
            ? PowerOf(MyTroops) >= PowerOf(EnemyTroops)
            : MyLineupIndex < EnemyLineupIndex;
        CsArenaChamRecordRound round = _csChampionShip.Rounds[Round];
        round.LeftWin = isBlueTeamWin;
        round.RightWin = !isBlueTeamWin;
        GameOver(isBlueTeamWin);
    }

    private static long PowerOf(List<TroopData> side) => side.Count > 0 ? side[0].Power : 0;

    protected override void GameOver(bool isWin) => GameOver(isWin, !isWin);

    private void GameOver(bool isBlueTeamWin, bool isRedTeamWin)
    {
        _csChampionShip.LeftWin = isBlueTeamWin;
        _csChampionShip.RightWin = isRedTeamWin;
        StageProxy.GameOver(_csChampionShip);
    }
}

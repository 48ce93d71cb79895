using Protocol;

namespace CSCommon.MysteryLand;

// When the rift is over for the player, and the place that he or his team has reached.
public partial class MysteryLandProxy
{
    /// <summary>In the order of their deaths.</summary>
    private readonly List<TroopData> _deadTroops = [];

    /// <summary>One for each battle: the server may still be asked for the answer to the last one.</summary>
    private CsPworldLeaveChallengeRifts _csLeave = new();

    private bool _isResultSaved;

    private void ClearResult()
    {
        _deadTroops.Clear();
        _csLeave = new();
        _isResultSaved = false;
    }

    public override void TroopDie(TroopData troop)
    {
        _deadTroops.Add(troop);
        if (LogicFrame.IsAudience)
        {
            // The others fight on, until the last player has fallen.
            TroopData? next = Troops.Find(static each => each is { FightsOn: true, IsRobot: false });
            if (next == null)
                GameOver(isTimeUp: false);
            else if (troop.IsObserved)
                TroopsProxy.SetObservedTroop(next);
        }
        else if (_isTeamMode ? IsMyTeamDead(troop) || (troop.IsMine && _isConfirmExitDungeon) : troop.IsMine)
        {
            GameOver(isTimeUp: false);
        }
    }

    private bool IsMyTeamDead(TroopData deadTroop) =>
        deadTroop.Camp == MyCamp && !Troops.Exists(troop => troop != deadTroop && troop.Camp == MyCamp && troop.FightsOn);

    public override void TimeUp() => GameOver(isTimeUp: true);

    protected override void GameOver(bool isTimeUp)
    {
        if (!_isResultSaved)
        {
            _isResultSaved = true;
            _csLeave.Rank = CalculateRanking(isTimeUp);
        }
        TakeAllLoots();
        StageProxy.GameOver(_csLeave);
    }

    private int CalculateRanking(bool isTimeUp) => _isTeamMode ? CalculateTeamRanking(isTimeUp) : CalculateSingleRanking(isTimeUp);

    private int CalculateSingleRanking(bool isTimeUp)
    {
        if (!isTimeUp)
            return StageProxy.TotalPlayer - _deadTroops.Count + 1;
        int place = TroopsProxy.Manager.UpdateMyRank();
        return place == 0 ? StageProxy.TotalPlayer : place;
    }

    /// <summary>Teams are of two: the second death of a camp is the team's.</summary>
    private int CalculateTeamRanking(bool isTimeUp)
    {
        int teams = StageProxy.TotalPlayer / 2;
        if (isTimeUp)
        {
            int place = TroopsProxy.Manager.GetCampsByPower().FindIndex(camp => camp.Camp == MyCamp);
            return place < 0 ? teams : place + 1;
        }
        var seen = new HashSet<int>();
        int beaten = 0;
        bool isMineBeaten = false;
        foreach (TroopData troop in _deadTroops)
        {
            if (seen.Add(troop.Camp))
                continue;
            beaten++;
            isMineBeaten |= troop.Camp == MyCamp;
        }
        return teams - beaten + (isMineBeaten ? 1 : 0);
    }
}

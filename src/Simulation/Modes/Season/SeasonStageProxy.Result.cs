using Protocol;

namespace CSCommon.SeasonStage;

// When the battle is over, and the place that the player or his team has reached.
public partial class SeasonStageProxy
{
    /// <summary>In the order of their deaths.</summary>
    private readonly List<TroopData> _deadTroops = [];

    /// <summary>One for each battle: the server may still be asked for the answer to the last one.</summary>
    private CsLeaveSeason _season = new();

    private bool _isResultSaved;

    /// <summary>Whom the stage asks for has been defeated.</summary>
    private bool _isPromotion;

    private int MyCamp => _troopsProxy.Manager.MyTroop?.Camp ?? 0;
    private int AliveCount => _stageProxy.TotalPlayer - _deadTroops.Count;
    private int TeamCount => _memberCount == 0 ? 0 : _stageProxy.TotalPlayer / _memberCount;

    private void ClearResult()
    {
        _deadTroops.Clear();
        _season = new();
        _isResultSaved = _isPromotion = false;
    }

    public override void KillTroop(TroopData attacker, TroopData target)
    {
        if (_isChampionAvg && attacker.IsMine)
            _season.Uins.Add(target.Id);
    }

    public override void TroopDie(TroopData troop)
    {
        _deadTroops.Add(troop);
        bool isTeam = _teamMode == TeamModeEnum.Multiplayer;
        TroopData? next = Troops.Find(static each => each is { FightsOn: true, IsRobot: false });
        if (LogicFrame.IsAudience && troop.IsObserved)
            _troopsProxy.SetObservedTroop(next ?? Troops.Find(static each => each.FightsOn));
        if (_customStage == null && !isTeam && _current?.IsWin(troop.Lineup, 0) == true)
        {
            Promote();
            return;
        }
        if (_customStage != null || LogicFrame.IsAudience)
        {
            // The others fight on; the player only learns how he did.
            if (isTeam ? IsMyTeamDead(troop) : troop.IsMine)
                SetBattleResult(false);
            bool isOneLeft = isTeam ? AliveCount <= _memberCount && LeftOneTeam() : AliveCount == 1;
            // Outside of custom rooms it is over when the last player has fallen.
            if (isOneLeft || (_customStage == null && next == null))
            {
                FillResult(false);
                GameOver();
            }
            return;
        }
        if (isTeam ? !IsMyTeamDead(troop) && (AliveCount > _memberCount || !LeftOneTeam()) : !troop.IsMine && AliveCount != 1)
            return;
        SetBattleResult(false);
        GameOver();
    }

    public override void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (_current?.IsWin(0, monster.SerialNumber) == true)
            Promote();
    }

    private void Promote()
    {
        _isPromotion = true;
        SetBattleResult(false);
        GameOver();
    }

    public override void TimeUp()
    {
        SetBattleResult(true);
        GameOver();
    }

    private void SetBattleResult(bool isTimeUp)
    {
        if (!FillResult(isTimeUp) || _customStage == null)
            return;
        DispatchEvent(MEventType.RemoveNightCityMask);
        HostLuaBridge.MyTroopDieInCustomRoom(_season.Rank);
    }

    /// <summary>The first result counts.</summary>
    private bool FillResult(bool isTimeUp)
    {
        if (_isResultSaved || _current is not { } stage)
            return false;
        _isResultSaved = true;
        _season.Rank = stage.IsPromotion ? (_isPromotion ? 1 : 2) : stage.IsGuide ? 1 : CalculateRanking(isTimeUp);
        _season.Count = stage.IsGuide ? 0 : _stageProxy.TotalPlayer - _season.Rank;
        FillDeadTroop(isTimeUp);
        return true;
    }

    private void GameOver()
    {
        if (_isDailyMath)
        {
            _stageProxy.GameOver(new CsPworldLeaveCentralMatchOfTournament
            {
                Rank = _season.Rank, KillNum = _season.Count, Point = _season.Rank,
            });
        }
        else
        {
            _stageProxy.GameOver(_season);
        }
        if (_customStage == null)
            return;
        GetWinnerInCustomRoom(out uint winner1, out uint winner2);
        HostLuaBridge.GameOverInCustomRoom(winner1, winner2);
    }

    private int CalculateRanking(bool isTimeUp) =>
        _teamMode == TeamModeEnum.Multiplayer ? CalculateRankingFor2Vs2Mode(isTimeUp) : CalculateRankingForSingleMode(isTimeUp);

    private int CalculateRankingForSingleMode(bool isTimeUp)
    {
        if (!isTimeUp)
            return _troopsProxy.Manager.MyTroop is { IsDead: true } ? AliveCount + 1 : 1;
        int place = _troopsProxy.Manager.UpdateMyRank();
        return place == 0 ? _stageProxy.TotalPlayer : place;
    }

    private int CalculateRankingFor2Vs2Mode(bool isTimeUp)
    {
        if (isTimeUp)
        {
            int place = _troopsProxy.Manager.GetCampsByPower().FindIndex(camp => camp.Camp == MyCamp);
            return place < 0 ? TeamCount : place + 1;
        }
        return IsMyTeamDead(null) ? TeamCount - CountBeatenTeams() + 1 : 1;
    }

    private int CountBeatenTeams()
    {
        var deaths = new Dictionary<int, int>();
        int beaten = 0;
        foreach (TroopData troop in _deadTroops)
        {
            int count = deaths[troop.Camp] = deaths.GetValueOrDefault(troop.Camp) + 1;
            if (count > 1 && count >= _memberCount)
                beaten++;
        }
        return beaten;
    }

    /// <summary>Where points are given for them: those who fell, and at the end of the time those who are weaker.</summary>
    private void FillDeadTroop(bool isTimeUp)
    {
        if (!_isLadder && !_isChampionAvg)
            return;
        _season.DefUins.Clear();
        foreach (TroopData troop in _deadTroops)
        {
            if (troop.Camp != MyCamp)
                _season.DefUins.Add(troop.Id);
        }
        for (int i = Troops.Count - 1; isTimeUp && i >= 0 && !Troops[i].IsMine; i--)
        {
            if (!Troops[i].IsSummoned)
                _season.DefUins.Add(Troops[i].Id);
        }
    }

    private void GetWinnerInCustomRoom(out uint winner1, out uint winner2)
    {
        winner1 = winner2 = 0;
        if (_teamMode == TeamModeEnum.None)
        {
            _troopsProxy.Manager.UpdateTroopsRank();
            winner1 = Troops.Count == 0 ? 0 : Troops[0].Id;
            return;
        }
        List<(int Camp, long Power)> camps = _troopsProxy.Manager.GetCampsByPower();
        if (camps.Count == 0)
            return;
        var winners = new List<uint>();
        foreach ((uint id, StageProxy.TroopInfo info) in _stageProxy.TroopInfos)
        {
            if (info.Camp == camps[0].Camp)
                winners.Add(id);
        }
        winner1 = winners.Count > 0 ? winners[0] : 0;
        winner2 = winners.Count > 1 ? winners[1] : 0;
    }

    /// <summary>The dead troop, if one is given, was of the player's camp, and nobody of that camp lives.</summary>
    private bool IsMyTeamDead(TroopData? deadTroop) =>
        (deadTroop == null || deadTroop.Camp == MyCamp) && !Troops.Exists(troop => troop.Camp == MyCamp && troop.FightsOn);

    private bool LeftOneTeam()
    {
        int camp = -1;
        foreach (TroopData troop in Troops)
        {
            if (!troop.FightsOn || troop.Camp == camp)
                continue;
            if (camp != -1)
                return false;
            camp = troop.Camp;
        }
        return true;
    }
}

namespace CSCommon.Stage;

// Camps, teams and their scores.
public partial class StageProxy
{
    public class ScoreInfo
    {
        public int Camp;
        public int Score;

        /// <summary>When the score was reached: of equal ones the earlier ranks first.</summary>
        public fix Time;
    }

    private readonly List<ScoreInfo> _scoreInfoList = [];

    /// <summary>-1 for troops that the server doesn't know.</summary>
    public int GetServerCamp(uint uin) => GetCsPworldPlayer(uin)?.Camp ?? -1;

    public void ResetCamp() => _campId = 0;

    public void CreateTeam(bool isSingleTeam)
    {
        if (isSingleTeam)
            CreateSingleTeam();
        else
            CreateAgainstTeam();
    }

    public void CreateSingleTeam()
    {
        List<TroopData> troops = _troopsProxy.Manager.Troops;
        if (troops.Count == 1)
            return;
        foreach (TroopData troop in troops)
        {
            if (troop.Camp == Config.BlueCamp)
                continue;
            troop.Camp = Config.BlueCamp;
            DispatchEvent(MEventType.UpdateTroopCamp, troop);
        }
    }

    /// <summary>Teams around the server's camps, filled up to the wanted size.</summary>
    public void CreateAgainstTeam()
    {
        if (_memberCount <= 1)
        {
            Log.Error($" 创建队伍时，队伍需要的人数不正确 {_memberCount}");
            _memberCount = 2;
        }
        var pool = new List<TroopData>(_troopsProxy.Manager.Troops);
        var teams = new SortedDictionary<int, List<TroopData>>();
        for (int i = pool.Count - 1; i >= 0; i--)
        {
            int camp = GetServerCamp(pool[i].Id);
            if (camp == -1)
                continue;
            AddToTeam(teams, camp, pool[i]);
            pool.RemoveAt(i);
        }

        int maxCamp = 0;
        foreach ((int camp, List<TroopData> team) in teams)
        {
            maxCamp = int.Max(maxCamp, camp);
            MoveFirst(pool, team, _memberCount - team.Count);
        }
        while (pool.Count > 0)
        {
            var team = new List<TroopData>();
            teams.Add(++maxCamp, team);
            MoveFirst(pool, team, _memberCount);
        }
        MakeTeamPlayer(teams, aroundCaptain: false);
    }

    private static void AddToTeam(SortedDictionary<int, List<TroopData>> teams, int camp, TroopData troop)
    {
        if (!teams.TryGetValue(camp, out List<TroopData>? team))
            teams.Add(camp, team = []);
        team.Add(troop);
    }

    private static void MoveFirst(List<TroopData> from, List<TroopData> to, int count)
    {
        count = int.Clamp(count, 0, from.Count);
        to.AddRange(from.GetRange(0, count));
        from.RemoveRange(0, count);
    }

    /// <summary>Players keep the server's camps, every robot fights alone.</summary>
    public void CreateAsymmetricTeam()
    {
        var pool = new List<TroopData>(_troopsProxy.Manager.Troops);
        var teams = new SortedDictionary<int, List<TroopData>>();
        int lastCamp = 0;
        for (int i = pool.Count - 1; i >= 0; i--)
        {
            TroopData troop = pool[i];
            if (troop.IsRobot)
                continue;
            pool.RemoveAt(i);
            int camp = GetServerCamp(troop.Id);
            if (camp == -1)
                continue;
            AddToTeam(teams, camp, troop);
            lastCamp = int.Max(lastCamp, camp);
        }
        foreach (TroopData robot in pool)
            teams.Add(++lastCamp, [robot]);
        MakeTeamPlayer(teams, aroundCaptain: true);
    }

    /// <summary>Numbers the teams from 1, places their members and links them.</summary>
    public void MakeTeamPlayer(SortedDictionary<int, List<TroopData>> campTroopDic, bool aroundCaptain)
    {
        ResetCamp();
        int nextPoint = 0;
        foreach (List<TroopData> team in campTroopDic.Values)
        {
            int camp = AllocCamp();
            _scoreInfoList.Add(new() { Camp = camp });
            foreach (TroopData member in team)
            {
                member.Captain = team[0];
                member.Camp = camp;
                DispatchEvent(MEventType.UpdateTroopCamp, member);
                member.Position = aroundCaptain && member != team[0] ? BesideCaptain(team[0], member) : NextTeamPoint(ref nextPoint);
                member.Rotation = FacingCentre(member.Position);
                _groupAdapterProxy.SyncPositionAndRotation(member);
            }
            LinkTeam(team);
        }
    }

    private fix3 BesideCaptain(TroopData captain, TroopData member)
    {
        fix angle = Random.NextFix(fix.Zero, fix.PiTimes2);
        fix distance = captain.Radius + member.Radius;
        fix3 centre = captain.Position;
        return new(centre.x + fixMath.cos(angle) * distance, centre.y, centre.z + fixMath.sin(angle) * distance);
    }

    private fix3 NextTeamPoint(ref int next)
    {
        fix3[]? points = Map.SpawnPointForTeam;
        int place = points is { Length: > 0 } ? next % points.Length : 0;
        next = place + 1;
        return SpawnPointAt(points, place);
    }

    // Everybody knows the captain first, then the others.
    private void LinkTeam(List<TroopData> team)
    {
        TroopData captain = team[0];
        foreach (TroopData member in team)
        {
            _troopInfos.TryGetValue(member.Id, out TroopInfo? info);
            foreach (TroopData other in team)
            {
                if (other == member)
                    continue;
                member.Teammate.Add(other);
                info?.Teammate.Add(other.Id);
            }
            if (info == null)
                continue;
            info.Camp = member.Camp;
            info.Captain = captain.Id;
            info.Position = member.Position;
        }
    }

    public ScoreInfo? GetScoreInfo(int camp) => _scoreInfoList.Find(info => info.Camp == camp);

    public static int SortTroop(ScoreInfo x, ScoreInfo y)
    {
        int order = y.Score.CompareTo(x.Score);
        return order != 0 ? order : x.Time.CompareTo(y.Time);
    }

    /// <summary>Counts from 1.</summary>
    public int GetRankOfMyTeam()
    {
        BattleSort.Sort(_scoreInfoList, SortTroop);
        int camp = _troopsProxy.Manager.MyTroop?.Camp ?? 0;
        for (int i = 0; i < _scoreInfoList.Count; i++)
        {
            if (_scoreInfoList[i].Camp == camp)
                return i + 1;
        }
        return _scoreInfoList.Count;
    }
}

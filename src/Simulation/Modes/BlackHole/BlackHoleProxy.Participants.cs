/*
 * Sets up the participants in three steps that must run in order. CreatePlayer makes a hole for
 * each player, CreateRobot counts those holes to see how many robots are missing, and CreateTeam
 * splits them all into camps, opens a score for each camp and places the holes. Each hole gets a
 * dummy hero as its leader, which shares one saved set of attributes with the others of its batch.
 * A lone hole skips the team step, so it has no score entry and is placed by CreatePlayer.
 */
using Protocol;

namespace CSCommon.BlackHole;

// A hole for every participant, robots for the places left, teams, and where they begin.
public partial class BlackHoleProxy
{
    private const int PlayerTeam = 1;

    // The hero that stands for a hole.
    private const int DummyHero = 1301006;
    private const int DummySoldier = 1404005;
    private const int DummyHp = 1_000_000;

    private void CreatePlayer()
    {
        int attributes = SaveDummyAttributes();
        foreach (CsPworldPlayer player in StageProxy.CsPlayers ?? [])
        {
            // A hole is missing only when the first level is, and then no later player could get
            // one either.
            if (AddHole(player.Uin, player.Uin == GameState.Manager.Uin, attributes) is not { } hole)
                return;
            hole.Name = player.Info?.Name;
            hole.HeadId = player.Info?.DressData?.Head ?? 0;
            hole.HeadUrl = player.Info?.DressData?.HeadUrl;
        }
        // CreateTeam returns early for a single hole and would leave it without a position.
        if (Manager.BlackHoleList.Count == 1 && Current!.RobotCount == 0)
            Place(Manager.BlackHoleList[0], 0);
    }

    private void CreateRobot()
    {
        if (Current!.RobotCount == 0)
            return;
        int attributes = SaveDummyAttributes();
        // A RobotCount of 9 means 10 holes: with 3 players, 9 - 3 + 1 = 7 robots are added. With
        // 10 players or more the loop does not run.
        int count = Current.RobotCount - Manager.BlackHoleList.Count + 1;
        for (int i = 0; i < count; i++)
        {
            uint uin = StageProxy.AllocMemoryId();
            RobotNameData name = StageProxy.AllocRobotName();
            if (AddHole(uin, false, attributes) is not { } hole)
                return;
            hole.Name = name.Name;
            hole.HeadId = name.HeadId;
            hole.HeadUrl = name.HeadUrl;
            hole.Province = name.Province;
        }
    }

    private BlackHoleData? AddHole(uint uin, bool isMine, int attributes)
    {
        BlackHoleData? hole = Manager.AddBlackHole(Current!, isMine, uin);
        // If no hero can be made, the hole is returned without a leader, so users of MainLeader
        // have to check for null.
        if (hole != null && _roleProxy.AddHero(
            DummyHero, true, attributes, 1, 1, DummySoldier, attributes, 1, null, false, 0) is { } hero)
        {
            hole.AddDummyRole(hero);
        }
        return hole;
    }

    private int SaveDummyAttributes() => _roleProxy.Manager.SaveRobotAttribute(new Properties { MaxHp = DummyHp });

    /// <summary>All players are one team, which robots fill up; the other robots make teams of the same size.</summary>
    private void CreateTeam()
    {
        if (Manager.BlackHoleList.Count == 1)
            return;
        int size = int.Max(_memberCount, 1);
        List<BlackHoleData> rest = [.. Manager.BlackHoleList];
        List<List<BlackHoleData>> teams = [];
        List<BlackHoleData> players = [];
        // Runs backwards because RemoveAt shifts the later entries; the players therefore end up
        // in reverse order.
        for (int i = rest.Count - 1; i >= 0; i--)
        {
            if (GetServerCamp(rest[i].Id) != PlayerTeam)
                continue;
            players.Add(rest[i]);
            rest.RemoveAt(i);
        }
        // The players go in first so that the loop below tops up their team before it opens
        // another. For teams of 3, 2 players and 7 robots become 2+1, 3 and 3. Players beyond the
        // team size stay together.
        if (players.Count > 0)
            teams.Add(players);
        while (rest.Count > 0)
        {
            if (teams.Count == 0 || teams[^1].Count >= size)
                teams.Add([]);
            teams[^1].Add(rest[0]);
            rest.RemoveAt(0);
        }

        StageProxy.ResetCamp();
        int place = 0;
        foreach (List<BlackHoleData> team in teams)
        {
            int camp = StageProxy.AllocCamp();
            _scoreInfoList.Add(new ScoreInfo { Camp = camp });
            foreach (BlackHoleData hole in team)
            {
                hole.Camp = camp;
                // The count runs on across teams, which gives teammates neighbouring spawn points.
                Place(hole, place++);
            }
        }
    }

    private int GetServerCamp(uint uin)
    {
        foreach (CsPworldPlayer player in StageProxy.CsPlayers ?? [])
        {
            if (player.Uin == uin)
                return PlayerTeam;
        }
        return -1;
    }

    /// <summary>On a spawn point, with the face to the middle of the map.</summary>
    private void Place(BlackHoleData hole, int place)
    {
        fix2 centre = MapProxy.Manager.Current.Size * fix.Half;
        fix3[]? points = MapProxy.Manager.Current.SpawnPoint;
        // Places wrap around: with 10 points, place 10 is back on point 0. A map without points
        // puts holes in the middle.
        hole.Position = points is { Length: > 0 } ? points[place % points.Length] : new fix3(centre.x, fix.Zero, centre.y);
        hole.Rotation = fix.Atan2(centre.y - hole.Position.z, centre.x - hole.Position.x);
    }
}

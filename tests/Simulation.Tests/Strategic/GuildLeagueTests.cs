using CSCommon.GuildLeague;
using CSCommon.GuildLeague.Data;
using MVC.Scheduler;
using Op = Protocol.CsClanWarReq.Types.ClanWarReqOp;

namespace Ombrel.Simulation.Tests.Strategic;

public sealed class GuildLeagueTests : IDisposable
{
    // A field of 5 by 5 tiles, of which the middle column has only its lowest, at a corner.
    private readonly TestGame _game = new(("GuildMap", string.Join('\n', Enumerable.Range(0, 25).Where(i => i % 5 != 2 || i < 5).Select(i => $"{9000 + i}|{60 + i % 5},{60 + i / 5}|{i % 5},{i / 5}"))));

    private readonly GuildLeagueProxy _league;

    public GuildLeagueTests()
    {
        _league = _game.Get<GuildLeagueProxy>();
        _league.MyGuildId = 1;
        _league.MyPlayerId = 500;
    }

    public void Dispose() => _game.Dispose();

    private static CsClanWarSceneBuild Build(int id, int owner, int home = 0) => new() { Id = id, ClanId = owner, InitialClanId = home };

    private void Enter(params CsClanWarSceneBuild[] builds) =>
        _league.MsgClanWarRes(new CsClanWarRes { Req = new() { Op = Op.Enter }, Enter = new() { Scene = new() { Builds = { builds } } } });

    private void News(params CsClanWarSceneBuild[] builds) => _league.MsgClanWarRes(new CsClanWarRes
    {
        Req = new() { Op = Op.Broadcast }, Broadcast = new() { Scene = new() { Builds = { builds } } },
    });

    private void Players(int guild, int count) => _league.MsgClanWarRes(new CsClanWarRes
    {
        Req = new() { Op = Op.ViewClan }, Clan = new() { Id = guild, Players = { Enumerable.Range(500, count).Select(uin => new CsClanWarPlayer { Uin = (uint)uin }) } },
    });

    [Fact]
    public void ABuildGoesFromOwnerToOwner()
    {
        List<int> changed = [];
        int dispatched = 0;
        _game.Facade.AddEventListener(MEventType.UpdateBuildGuildLeague, args =>
        {
            dispatched++;
            changed = [.. args.GetData<List<CsClanWarSceneBuild>>().Select(build => build.Id)];
        }, 0);
        Enter(Build(1007, 1, home: 1), Build(1003, 2, home: 2), Build(2001, 0));
        Assert.Equal((0, 7, 3, -1), (dispatched, _league.GetGuildIndex(1), _league.GetGuildIndex(2), _league.GetGuildIndex(9)));
        News(Build(1007, 1, home: 1), Build(2001, 1));
        Assert.Equal([2001], changed);
        Assert.Equal([1007, 2001], _league.GuildBuildDic[1]);
        News(Build(2001, 2));
        Assert.Equal([1007], _league.GuildBuildDic[1]);
        Assert.Equal([1003, 2001], _league.GuildBuildDic[2]);
        Assert.Equal([1007], _league.MyBuildsDic.Keys);

        // Also when the server refuses.
        _league.MsgClanWarRes(new CsClanWarRes { Succ = (CsErrorCode)1, Req = new() { Op = Op.Leave } });
        Assert.Equal((0, 0), (_league.MyGuildId, _league.BuildsDic.Count));
    }

    [Fact]
    public void WhoeverComesBackBeforeTheAnswerToHisLeavingStays()
    {
        void Answer(bool stays)
        {
            _league.MsgClanWarRes(new CsClanWarRes { Req = new() { Op = Op.Leave } });
            Assert.Equal(stays ? 1 : 0, _league.MyGuildId);
        }
        for (int i = 0; i < 2; i++)
        {
            _league.LeaveGuildLeague();
            _league.EnterGuildLeague();
        }
        Answer(stays: true);
        Answer(stays: true);
        Answer(stays: false); // the server ends the war
        _league.MyGuildId = 1;
        _league.EnterGuildLeague();
        _league.LeaveGuildLeague();
        Answer(stays: false);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnAnswerThatWasLostWithItsConnectionIsNotWaitedFor(bool isAskedWhileItConnects)
    {
        using var lost = new FakeSocket(MNetwork.NetChannel.Game);
        _league.LeaveGuildLeague();
        using var next = new FakeSocket(MNetwork.NetChannel.Game) { State = MNetwork.NetState.None };
        if (isAskedWhileItConnects)
            _league.LeaveGuildLeague();
        next.State = MNetwork.NetState.ConnectSuccess;
        _league.EnterGuildLeague();
        _league.MsgClanWarRes(new CsClanWarRes { Req = new() { Op = Op.Leave } }); // the server ends the war
        Assert.Equal(0, _league.MyGuildId);
    }

    [Fact]
    public void ManyPlayersComeOverSeveralFrames()
    {
        List<GuildPlayer> seen = [];
        _game.Facade.AddEventListener(MEventType.UpdatePlayerGuildLeague, args => seen.Add(args.GetData<GuildPlayer>()), 0);
        Players(1, 31);
        Assert.Empty(seen);
        Enter();
        Players(1, 31);
        Assert.Equal((15, true, false), (seen.Count, seen[0].IsMe, seen[1].IsMe));
        Scheduler.NeverPause.Update(0.02f);
        Assert.Equal(30, seen.Count);
        Scheduler.NeverPause.Update(0.02f);
        Scheduler.NeverPause.Update(0.02f);
        Assert.Equal(31, seen.Count);

        _league.MsgClanWarRes(new CsClanWarRes { Req = new() { Op = Op.Move }, Sync = new() { TargetGrid = 5 } });
        Assert.Same(seen[0], seen[^1]);
        Assert.Equal(5, seen[0].ClanWarPlayer.Sync.TargetGrid);
    }

    [Fact]
    public void RoadsGoRoundWhereThereAreNoTiles()
    {
        GuildMapManager map = _league.GuildMapManager;
        Assert.Equal([(61, 62)], map.Find((61, 62), (61, 62)));
        // Odd rows lean to the right.
        Assert.Equal([(64, 62), (63, 61), (63, 60)], map.Find(9003, 9014)!);
        List<(int X, int Y)> road = map.Find(9020, 9024)!;
        Assert.Equal(((64, 64), (60, 64)), (road[0], road[^1]));
        Assert.Contains((62, 60), road);
        Assert.Equal(road.Count, road.Distinct().Count());
        Assert.Null(map.Find((60, 60), (62, 62)));
    }
}

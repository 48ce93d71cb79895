using ClientOnly.SandTable.Data;
using CSCommon.SandTable;
using BuildState = Protocol.CsSandboxSceneBuild.Types.SandboxSceneBuildState;
using SyncState = Protocol.CsSandboxSync.Types.SandboxSyncState;

namespace Ombrel.Simulation.Tests.Strategic;

public sealed class SandTableTests : IDisposable
{
    private readonly TestGame _game = new(
        ("SandboxBuildDef", "1|1\n2|1\n91|1\n92|1\n93|1"), ("SandboxBuildTypeDef", "1|1|Fire|0"), ("SandboxConnectionDef", "91,92\n92,91,93"));
    private readonly List<(int Type, object? Data)> _events = [];
    private readonly SandTableProxy _map;

    public SandTableTests()
    {
        _map = _game.Get<SandTableProxy>();
        _map.GameState.Manager.Uin = 500;
        for (int type = MEventType.AddActor; type <= MEventType.UpdateBuildingState; type++)
        {
            int id = type;
            _game.Facade.AddEventListener(id, args => _events.Add((id, args.Data)), 0);
        }
        _map.EnterStage();
    }

    public void Dispose() => _game.Dispose();

    private int Count(int type) => _events.Count(sent => sent.Type == type);

    private void League(int id, params CsSandboxPlayer[] players) => _map.MsgSandboxRes(new CsSandboxRes
    {
        Req = new() { Op = CsSandboxReq.Types.SandboxReqOp.ViewLeague }, League = new() { Id = id, Players = { players } },
    });

    private void City(CsSandboxSceneBuild build)
    {
        _events.Clear();
        _map.MsgSandboxRes(new CsSandboxRes
        {
            Req = new() { Op = CsSandboxReq.Types.SandboxReqOp.Broadcast },
            Broadcast = new() { Event = CsSandboxBroadcast.Types.SandboxBroadcastEvent.Sync, Scene = new() { Builds = { build } } },
        });
    }

    private static CsSandboxPlayer Player(uint uin, SyncState state, int city = 1, bool attacks = false) => new()
    {
        Uin = uin, Name = "p" + uin, HeroId = 1001,
        Sync = new() { State = state, StartGrid = 2, TargetGrid = city, IsAtk = attacks, CurrentFighting = 100, Seconds = 4, MoveSeconds = 10 },
    };

    [Fact]
    public void OnlyWhoDoesSomethingIsShownAndTheOwnActorOnceInTheMiddle()
    {
        MEventType.MoveActorParamClass? move = null;
        _game.Facade.AddEventListener(MEventType.MoveActor, args =>
        {
            MEventType.MoveActorParamClass param = args.GetData<MEventType.MoveActorParamClass>();
            move = new() { Elapsed = param.Elapsed, Duration = param.Duration, TargetBuilding = param.TargetBuilding };
        }, 0);
        League(13, Player(7, SyncState.Idle), Player(8, SyncState.Move), Player(500, SyncState.Idle));
        Assert.Null(_map.Manager.GetActor(7));
        Assert.Equal((6f, 10f, 1), (move!.Elapsed, move.Duration, move.TargetBuilding));
        Assert.Equal((ActorData.StateEnum.Moving, 2, 3), (_map.Manager.GetActor(8)!.State, _map.Manager.GetActor(8)!.CurrentBuilding, _map.Manager.GetActor(8)!.Camp));
        Assert.Same(_map.Manager.GetActor(500), _map.Manager.MyActor);
        League(13, Player(500, SyncState.Idle));
        Assert.Equal(1, Count(MEventType.FocusMyActor));

        _map.ExitStage();
        _events.Clear();
        League(13, Player(9, SyncState.Move));
        Assert.Empty(_events);
    }

    [Fact]
    public void ThePlayersComePageByPage()
    {
        using var server = new FakeSocket(MNetwork.NetChannel.Game);
        _map.MsgSandboxRes(new CsSandboxRes
        {
            Req = new() { Op = CsSandboxReq.Types.SandboxReqOp.Enter },
            Enter = new() { Scene = new() { Leagues = { new CsSandboxLeague { Id = 13, Pages = 2 }, new CsSandboxLeague { Id = 21, Pages = 1 } } } },
        });
        var asked = new List<int>();
        for (int frame = 0; frame < 4; frame++, _game.Update())
            asked.Add(server.Sent.Count(message => message.Type == (int)CsMsgType.MsgSandboxReq));
        Assert.Equal([1, 2, 3, 3], asked);
        Assert.Equal(
            [(13, 0), (13, 1), (21, 0)],
            server.Sent.Select(message => CsSandboxReq.Parser.ParseFrom(message.Body)).Select(request => (request.TargetLeagueId, request.Page)));
    }

    [Fact]
    public void AGarrisonFightsOneAfterTheOther()
    {
        League(13, Player(8, SyncState.Battle, 2, attacks: true));
        var attacked = new CsSandboxSceneBuild { Id = 2, State = BuildState.Pvn, DefNpcs = 35, Hp = 10, AtkUins = { 8 } };
        City(attacked);
        BuildingData city = _map.Manager.GetBuilding(2);
        Assert.Equal(Enumerable.Range(1, 20).Select(id => (uint)id), city.NpcList);
        Assert.Equal(1u, city.DefenderNpc);

        _map.MsgSandboxRes(new CsSandboxRes
        {
            Req = new() { Op = CsSandboxReq.Types.SandboxReqOp.Broadcast },
            Broadcast = new() { Event = CsSandboxBroadcast.Types.SandboxBroadcastEvent.Battle, Battle = new() { Grid = 2, WinUin = 8, Npc = 1, Finish = true } },
        });
        Assert.Equal(2u, city.DefenderNpc);
        Assert.Equal(1u, ((ActorData)Assert.Single(_events, sent => sent.Type == MEventType.ActorDie).Data!).Id);

        attacked.State = BuildState.Pve;
        attacked.Hp = 9;
        City(attacked);
        Assert.Equal([MEventType.SandTableBuildingHurt, MEventType.UpdateBuildingState, MEventType.ActorFight, MEventType.ActorDie], _events.Take(4).Select(sent => sent.Type));
        Assert.Equal(18, Count(MEventType.RemoveActor));
        Assert.Null(_map.Manager.GetActor(5));
    }

    [Fact]
    public void TheRestOfALargeGarrisonComesWhenAllWhoWereShownHaveFallen()
    {
        var attacked = new CsSandboxSceneBuild { Id = 2, State = BuildState.Pvn, DefNpcs = 35, AtkUins = { 8 } };
        City(attacked);
        for (int i = 0; i < 20; i++)
        {
            _map.MsgSandboxRes(new CsSandboxRes
            {
                Req = new() { Op = CsSandboxReq.Types.SandboxReqOp.Broadcast },
                Broadcast = new() { Event = CsSandboxBroadcast.Types.SandboxBroadcastEvent.Battle, Battle = new() { Grid = 2, WinUin = 8, Npc = 1, Finish = true } },
            });
        }
        attacked.DefNpcs = 15;
        City(attacked);
        BuildingData city = _map.Manager.GetBuilding(2);
        Assert.Equal((15, 21u), (city.NpcList.Count, city.DefenderNpc));
    }

    [Fact]
    public void WhatALostConnectionHidIsMadeUpFor()
    {
        var attacked = new CsSandboxSceneBuild { Id = 2, State = BuildState.Pvn, DefNpcs = 5, AtkUins = { 7, 8 } };
        City(attacked);
        League(13, Player(8, SyncState.Battle, 1, attacks: true));
        ActorData actor = _map.Manager.GetActor(8)!;
        City(attacked);
        Assert.Equal(2, actor.CurrentBuilding);
        League(13, Player(8, SyncState.Battle, 1, attacks: true));
        Assert.Equal(1, actor.CurrentBuilding);
        League(13, Player(8, SyncState.Battle, 1));
        Assert.False(actor.IsAttacker);

        attacked.DefNpcs = 2;
        _map.MsgSandboxRes(new CsSandboxRes { Req = new() { Op = CsSandboxReq.Types.SandboxReqOp.Enter }, Enter = new() { Scene = new() { Builds = { attacked } } } });
        BuildingData city = _map.Manager.GetBuilding(2);
        Assert.Equal([6u, 7u], city.NpcList);
        Assert.Equal((6u, 5), (city.DefenderNpc, Count(MEventType.RemoveActor)));
    }

    [Fact]
    public void RoadsLeadOutOfOwnCities()
    {
        City(new() { Id = 91, LeagueId = 13, InitialLeagueId = 13 });
        City(new() { Id = 92, LeagueId = 13 });
        City(new() { Id = 93, LeagueId = 21 });
        Assert.Null(_map.Manager.GetPassWays());
        League(13, Player(500, SyncState.Idle));
        Assert.Equal([(91, 92), (92, 91), (92, 93)], _map.Manager.GetPassWays()!);
        Assert.Equal(237f / 255f, _map.Manager.GetBuilding(91).Color.X);
    }

    [Fact]
    public void ARecordServesAgainWhenItsLastHolderHasGone()
    {
        SandTableManager manager = _map.Manager;
        ActorData actor = manager.AddOrGetActor(8, 500, out _);
        actor.LeagueId = 13;
        actor.Reference++;
        manager.RemoveActor(8);
        Assert.Same(actor, manager.AddOrGetActor(8, 500, out bool existed));
        Assert.True(existed);
        manager.RemoveActor(8);
        Assert.Same(actor, manager.AddOrGetActor(9, 500, out existed));
        Assert.Equal((false, 0, SandTableProxy.Colors[0]), (existed, actor.Camp, actor.Color));
        // There is no colour for a fifth league.
        actor.LeagueId = 21;
        actor.LeagueId = 25;
        Assert.Equal(SandTableProxy.Colors[1], actor.Color);
    }
}

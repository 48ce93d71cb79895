using System.Numerics;
using ClientOnly.SandTable;
using CSCommon.SandTable;
using Ombrel.Client.Tests.View;
using Protocol;
using BuildState = Protocol.CsSandboxSceneBuild.Types.SandboxSceneBuildState;
using SyncState = Protocol.CsSandboxSync.Types.SandboxSyncState;

namespace Ombrel.Client.Tests.Strategic;

public sealed class SandTableViewTests : IDisposable
{
    private readonly ViewGame _game = new(
        ("SandboxBuildDef", "1|1\n2|1"), ("SandboxBuildTypeDef", "1|0|Fire|0"), ("SandboxConnectionDef", "1,2"), ("SandTableTerritoryMap", "1||0,0"),
        ("Map", "100000|SandTable|200000,200000|100000||0,0|0|0||||||"));
    private readonly SandTableProxy _map;

    public SandTableViewTests()
    {
        const string Cities = """
            { "name": "1", "position": [100, 4, 100], "components": [ { "type": "SpriteRenderer" } ] },
            { "name": "2", "position": [110, 4, 100], "components": [ { "type": "SpriteRenderer" } ] }
            """;
        _game.Add("Scene/SandTable/SandTable.scene", $$"""
            { "objects": [
                { "name": "TileMap", "children": [ { "name": "Layer1" }, { "name": "Territory", "components": [ { "type": "TileMap" } ] } ] },
                { "name": "Detail" },
                { "name": "Connection", "children": [ { "name": "road-12-way", "components": [ { "type": "LineRenderer" } ] } ] },
                { "name": "Building", "children": [ {{Cities}} ] }, { "name": "BuildingSmall", "children": [ {{Cities}} ] } ] }
            """);
        _game.Add("Prefab/SandTableActor.prefab", """{ "name": "Actor", "scale": 2, "components": [ { "type": "SpriteRenderer" } ] }""");
        _game.Add("Prefab/SandTableWayLine.prefab", """{ "name": "WayLine", "children": [ { "name": "Line", "components": [ { "type": "LineRenderer", "_points": [[0, 0, 0], [0, 0, 0]] } ] } ] }""");
        _game.Add("Effect/COmbat/Mounted.prefab", """{ "name": "Rider" }""");
        _game.Add("Effect/Guild/battle_fx.prefab", """{ "name": "Arrow" }""");
        _game.Add("Effect/Guild/vx_Basecamp_Mask.prefab", """{ "name": "Dome" }""");
        _game.Add("Effect/UI/Fire.prefab", """{ "name": "Fire" }""");
        _map = _game.Facade.RetrieveProxy<SandTableProxy>();
        _map.GameState.Manager.Uin = 500;
        _map.EnterStage();
        _game.Run(1f);
        City(1, BuildState.Idle);
        City(2, BuildState.Idle);
    }

    public void Dispose() => _game.Dispose();

    private IEnumerable<Transform> Shown(string name) => _game.Scene.Children.Where(child => child.SceneObject.Name == name && child.SceneObject.ActiveSelf);

    private void City(int id, BuildState state, params uint[] attackers) => _map.MsgSandboxRes(new CsSandboxRes
    {
        Req = new() { Op = CsSandboxReq.Types.SandboxReqOp.Broadcast },
        Broadcast = new()
        {
            Event = CsSandboxBroadcast.Types.SandboxBroadcastEvent.Sync,
            Scene = new() { Builds = { new CsSandboxSceneBuild { Id = id, State = state, LeagueId = 13, InitialLeagueId = id == 1 ? 13 : 0, Hp = 1, DefNpcs = 1, AtkUins = { attackers } } } },
        },
    });

    private void Actor(uint uin, SyncState state, int city, int avatar = 0, int moveSeconds = 10) => _map.MsgSandboxRes(new CsSandboxRes
    {
        Req = new() { Op = CsSandboxReq.Types.SandboxReqOp.ViewLeague },
        League = new()
        {
            Id = 13,
            Players = { new CsSandboxPlayer { Uin = uin, Avatar = avatar, Sync = new() { State = state, StartGrid = 1, TargetGrid = city, IsAtk = true, Seconds = 4, MoveSeconds = moveSeconds, CurrentFighting = 50 } } },
        },
    });

    [Fact]
    public void AnActorMarchesFromWhereHeIsByNow()
    {
        Actor(500, SyncState.Move, 2);
        Transform actor = Assert.Single(Shown("Actor"));
        Assert.Equal(106f, actor.Position.X, 0.01f);
        Assert.Equal(0.5f, actor.SceneObject.GetComponent<SpriteRenderer>()!.Color.A);
        LineRenderer line = Assert.Single(Shown("WayLine")).SceneObject.GetComponentInChildren<LineRenderer>()!;
        _game.Run(2f);
        Assert.InRange(actor.Position.X, 107.5f, 108.5f);
        Assert.Equal((actor.Position.X, 110f), (line.GetPoint(0).X, line.GetPoint(1).X));
        _game.Run(2.5f);
        Assert.Equal(110f, actor.Position.X, 0.01f);
        Assert.Empty(Shown("WayLine"));
        Assert.Equal(new Vector2(110f, 100f), new Vector2(Shown("Arrow").Single().Position.X, 100f));

        _map.ExitStage();
        Assert.Empty(Shown("Actor").Concat(Shown("Arrow")));
        Assert.DoesNotContain(_game.Scene.Children, child => child.SceneObject.Name == "WayLine");
    }

    [Fact]
    public void AMarchWithoutALengthBeginsInItsCity()
    {
        Actor(500, SyncState.Move, 2, moveSeconds: 0);
        Transform actor = Assert.Single(Shown("Actor"));
        Assert.Equal(100f, actor.Position.X, 0.01f);
        _game.Run(2f);
        Assert.Equal(105f, actor.Position.X, 0.5f);
    }

    [Fact]
    public void AFallenDefenderGoesAndAFallenPlayerReturnsToHisCity()
    {
        Actor(500, SyncState.Idle, 1);
        Actor(8, SyncState.Battle, 2);
        City(2, BuildState.Pvn, 8);
        Assert.Equal(3, Shown("Actor").Count());
        Transform city = SceneObject.Find("/Building/2")!.Transform;
        Assert.Contains(city.Children, child => child.SceneObject.Name == "Fire");
        City(2, BuildState.Pve, 8);
        _game.Run(1.5f);
        Assert.Equal(2, Shown("Actor").Count());
        Transform actor = Shown("Actor").Last();
        Assert.Null(_map.Manager.GetActor(1));
        Actor(8, SyncState.Revive, 1);
        _game.Run(1.5f);
        Assert.Equal((100f, 100f), (actor.Position.X, actor.Position.Z));
        City(2, BuildState.Idle);
        Assert.DoesNotContain(city.Children, child => child.SceneObject.ActiveSelf);
    }

    [Fact]
    public void ARiderAndHisDiscKeepTheirSizes()
    {
        City(2, BuildState.Pvn, 8);
        Actor(8, SyncState.Battle, 2, avatar: 5);
        _game.Run(4f);
        Transform rider = Assert.Single(Shown("Rider"));
        Assert.InRange(rider.LocalScale.X, 0.8f, 1f);
        City(2, BuildState.Idle);
        Actor(8, SyncState.Idle, 2, avatar: 5);
        Assert.Empty(Shown("Rider"));
        Assert.Equal(new Vector3(2f), Shown("Actor").Last().LocalScale);
    }

    [Fact]
    public void WhoIsFirstSeenFallingFallsInHisCity()
    {
        Actor(500, SyncState.Revive, 1);
        _game.Run(0.1f);
        Assert.Equal(100f, Assert.Single(Shown("Actor")).Position.X);
    }

    private void ZoomOut()
    {
        for (int i = 0; i < 100; i++)
        {
            Platform.Input.FeedWheel(-Vector2.UnitY);
            _game.Run(0.05f);
        }
    }

    [Fact]
    public void LandHasItsOwnersColourAlsoWhenTheServerAnswersLate()
    {
        _map.ExitStage();
        _game.Run(0.1f);
        _map.EnterStage();
        _game.Run(1f);
        TileMap land = SceneObject.Find("/TileMap")!.Transform.Find("Territory")!.SceneObject.GetComponent<TileMap>()!;
        land.SetTile(0, 0, new Sprite("", Platform.Graphics.White, new(0, 0, 1, 1)));
        ZoomOut();
        City(1, BuildState.Idle);
        Assert.NotEqual(Color.White, land.GetColor(0, 0));
    }

    [Fact]
    public void FromAfarRoadsAndOwnersAreShown()
    {
        Actor(500, SyncState.Idle, 1);
        SandTableMediator view = _game.Get<SandTableMediator>();
        Camera camera = Camera.Main!;
        view.Focus(2, false);
        Assert.Equal(110f, camera.Transform.Position.X, 0.01f);
        ZoomOut();
        Assert.Equal(70f, camera.OrthographicSize);
        Assert.Equal(Color.Green, SceneObject.Find("/Connection/road-12-way")!.GetComponent<LineRenderer>()!.StartColor);
        Assert.False(SceneObject.Find("/Building")!.ActiveSelf);
        view.Focus(0, false);
        Assert.Equal((15f, true), (camera.OrthographicSize, SceneObject.Find("/Building")!.ActiveSelf));
    }
}

using System.Numerics;
using ClientOnly.Effect.View;
using ClientOnly.GuildLeague;
using CSCommon.GuildLeague;
using Ombrel.Client.Tests.View;
using Ombrel.Simulation.Tests;
using Protocol;
using Op = Protocol.CsClanWarReq.Types.ClanWarReqOp;
using State = Protocol.CsClanWarSync.Types.ClanWarSyncState;

namespace Ombrel.Client.Tests.Strategic;

public sealed class GuildLeagueViewTests : IDisposable
{
    private readonly ViewGame _game = new(
        ("GuildMap", "1001|0,0|0,0\n5|1,0|5,0\n1002|2,0|10,0\n6|0,1|0,5\n7|1,1|5,5\n1003|2,1|10,5"), ("GuildLeagueMapDef", "1001,1002,1003\n1002,1001\n1003,1001"),
        ("Effect", "1401|Battle|1|0||-1|0|0|2|0||0|0|1|0|0\n1404|Closed|1|0||-1|0|0|2|0||0|0|1|0|0\n1400|Me|1|0||-1|0|0|2|0||0|0|1|0|0\n1411|March|1|0||-1|0|0|2|0||0|0|1|0|0\n1412|March|1|0||-1|0|0|2|0||0|0|1|0|0"));
    private readonly GuildLeagueProxy _league;

    public GuildLeagueViewTests()
    {
        _game.Add("Scene/8103/8103.scene", """
            { "objects": [
                { "name": "8103Camera", "position": [5, 0, -49], "components": [ { "type": "Camera" }, { "type": "TilemapManager" },
                    { "type": "CameraDrag", "bottomLeftLimit": [-100, -100], "topRightLimit": [100, 100] } ] },
                { "name": "Grid", "components": [ { "type": "TileMap", "hexagonal": true, "cellSize": [5, 5] } ] },
                { "name": "Bg", "children": [
                    { "name": "edge1", "components": [ { "type": "SpriteRenderer" } ] },
                    { "name": "0,0", "children": [ { "name": "tile" } ] }, { "name": "1,0", "children": [ { "name": "tile" } ] },
                    { "name": "2,0", "children": [ { "name": "tile" } ] }, { "name": "0,1", "children": [ { "name": "tile" } ] },
                    { "name": "1,1", "children": [ { "name": "tile" } ] }, { "name": "2,1", "children": [ { "name": "tile" } ] } ] } ] }
            """);
        _game.Add("Guild/head.prefab", """{ "name": "head", "children": [ { "name": "bg", "components": [ { "type": "SpriteRenderer" } ] } ] }""");
        _game.Add("Effect/March.prefab", """{ "name": "March", "components": [ { "type": "LineRenderer" }, { "type": "LinkEffect", "point1": "From", "point2": "To" } ], "children": [ { "name": "From" }, { "name": "To" } ] }""");
        foreach (string effect in new[] { "Battle", "Closed", "Me" })
            _game.Add($"Effect/{effect}.prefab", $$"""{ "name": "{{effect}}" }""");
        _league = _game.Facade.RetrieveProxy<GuildLeagueProxy>();
        _league.MyGuildId = 1;
        _league.MyPlayerId = 500;
        _league.EnterGuildLeague();
        Tell(new()
        {
            Req = new() { Op = Op.Enter },
            Enter = new() { Show = new() { CanBattleCamp = true }, Scene = new() { Builds = { Build(1001, 1, 1), Build(1002, 1, 2) } } },
        });
        _game.Run(1f);
    }

    public void Dispose() => _game.Dispose();

    private void Tell(CsClanWarRes answer) => _league.MsgClanWarRes(answer);

    private static CsClanWarSceneBuild Build(int id, int owner, int home) => new() { Id = id, ClanId = owner, InitialClanId = home };

    private void Player(uint uin, State state, int seconds = 4) => Tell(new()
    {
        Req = new() { Op = Op.ViewClan },
        Clan = new() { Id = 1, Players = { new CsClanWarPlayer { Uin = uin, Sync = new() { State = state, StartGrid = 1001, TargetGrid = 1002, Seconds = seconds, MoveSeconds = 10 } } } },
    });

    private int Shown(string effect) => _game.Scene.Children.SelectMany(child => child.Children)
        .Count(child => child.SceneObject.ActiveInHierarchy && child.Children.Any(part => part.SceneObject.Name == effect));

    /// <summary>The colour of the road on a tile.</summary>
    private static Color? Road(string tile) =>
        SceneObject.Find($"/Bg/{tile}/tile/edge")?.GetComponent<SpriteRenderer>()!.Color;

    [Fact]
    public void AMarcherWalksToShortOfHisTileAndThenStandsOnIt()
    {
        Player(500, State.Move);
        GuildPlayerView me = _game.Get<GuildLeagueMediator>().GetPlayerView(1, 500)!;
        Assert.Equal(5.46f, me.Position.X, 0.001f);
        _game.Run(2f);
        Assert.Equal(7.28f, me.Position.X, 0.05f);
        LinkEffect line = me.Transform!.SceneObject.GetComponentInChildren<LinkEffect>()!;
        Assert.Equal((me.Position.X, 9.1f), (line.Point1!.Position.X, line.Point2!.Position.X));
        _game.Run(2.5f);
        Assert.Equal(new Vector3(10f, 0f, 0f), me.Position);
        Assert.Null(me.Transform.SceneObject.GetComponentInChildren<LinkEffect>());
    }

    [Fact]
    public void ABattleIsSeenUntilTheLastOneHasLeftIt()
    {
        Player(500, State.Battle);
        Player(501, State.Battle, 9);
        Player(501, State.Battle, 9);
        _game.Run(0.1f);
        Assert.Equal(1, Shown("Battle"));
        _game.Run(4.5f);
        Assert.Equal(1, Shown("Battle"));
        Player(501, State.Loss);
        Assert.Equal(0, Shown("Battle"));
        Tell(new() { Req = new() { Op = Op.Show }, Show = new() { CanBattleCamp = false } });
        _game.Run(0.1f);
        Assert.Equal(3, Shown("Closed"));
    }

    [Fact]
    public void RoadsHaveTheirOwnersColourAndTheMapGoesWhenTheLeagueIsLeft()
    {
        Assert.Equal(GuildPlayerView.Colors[1], Road("1,0"));
        Tell(new() { Req = new() { Op = Op.Broadcast }, Broadcast = new() { Scene = new() { Builds = { Build(1001, 0, 1) } } } });
        Assert.Null(Road("1,0"));
        Camera battle = _game.Get<ClientOnly.BattleCamera.CameraMediator>().MainCamera!;
        Assert.False(battle.Enabled);
        Player(500, State.Idle);
        Tell(new() { Req = new() { Op = Op.Leave } });
        _game.Run(0.2f);
        Assert.True(battle.Enabled);
        Assert.Null(SceneObject.Find("/Bg"));
        Assert.DoesNotContain(_game.Scene.Children, child => child.SceneObject.Name == "GuildPlayer");
    }

    private void ComeBeforeTheAnswer()
    {
        Tell(new() { Req = new() { Op = Op.Leave } });
        _game.Run(0.2f);
        (_league.MyGuildId, _league.MyPlayerId) = (1, 500);
        _league.EnterGuildLeague();
        _game.Run(1f);
    }

    [Fact]
    public void RoadsFollowEveryConquestAlsoWhenTheMapWasThereBeforeTheAnswer()
    {
        Color?[] Colours() => [Road("0,0"), Road("1,0"), Road("2,0")];
        void Conquer(int build, int guild) => Tell(new() { Req = new() { Op = Op.Broadcast }, Broadcast = new() { Scene = new() { Builds = { Build(build, guild, build % 1000) } } } });
        Color? own = GuildPlayerView.Colors[1], other = GuildPlayerView.Colors[2];
        ComeBeforeTheAnswer();
        Tell(new() { Req = new() { Op = Op.Enter }, Enter = new() { Scene = new() { Builds = { Build(1001, 1, 1), Build(1002, 1, 2) } } } });
        Assert.Equal([own, own, own], Colours());
        Conquer(1002, 2);
        Assert.Equal([null, null, null], Colours());
        Conquer(1001, 2); // my guild's last one
        Assert.Equal([other, other, other], Colours());
        Conquer(1003, 2); // two ways are as short, one is the road
        Assert.Equal([other, null, null], [Road("2,1"), Road("1,1"), Road("0,1")]);
    }

    [Fact]
    public void AMapThatWasThereBeforeTheAnswerShowsWhatItSays()
    {
        CsClanWarClan marchers = new() { Id = 2, Players = { new CsClanWarPlayer { Uin = 7, Sync = new() { State = State.Move, StartGrid = 1001, TargetGrid = 1002, Seconds = 9, MoveSeconds = 10 } } } };
        ComeBeforeTheAnswer();
        Assert.Equal(3, Shown("Closed"));
        Tell(new() { Req = new() { Op = Op.Broadcast }, Broadcast = new() { Scene = new() { Clans = { marchers } } } });
        _game.Run(0.1f);
        Tell(new() { Req = new() { Op = Op.Enter }, Enter = new() { Show = new(), Scene = new() { Clans = { marchers }, Builds = { Build(1001, 0, 0), Build(1002, 2, 2) } } } });
        _game.Run(0.1f);
        SpriteRenderer badge = _game.Get<GuildLeagueMediator>().GetPlayerView(2, 7)!.Transform!.SceneObject.GetComponentInChildren<SpriteRenderer>(includeInactive: true)!;
        Assert.Equal(GuildPlayerView.Colors[2], badge.Color);
        Assert.Equal(2, Shown("Closed"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheNextWarHasItsOwnColoursAlsoWhenTheMapIsStillThere(bool isUnderWay)
    {
        void March()
        {
            if (!isUnderWay)
                Player(501, State.Idle);
            Player(501, State.Move);
            _game.Run(0.2f);
        }
        Color Badge() => _game.Get<GuildLeagueMediator>().GetPlayerView(1, 501)!.Transform!.SceneObject.GetComponentInChildren<SpriteRenderer>()!.Color;
        March();
        Assert.Equal(GuildPlayerView.Colors[1], Badge());
        Tell(new() { Req = new() { Op = Op.Enter }, Enter = new() { Scene = new() { Builds = { Build(1001, 1, 2), Build(1002, 1, 1) } } } });
        March();
        Assert.Equal(GuildPlayerView.Colors[2], Road("1,0"));
        Assert.Equal(GuildPlayerView.Colors[2], Badge());
    }

    [Fact]
    public void WhoeverChangesHisGuildIsSeenOnce()
    {
        Player(501, State.Battle);
        Tell(new()
        {
            Req = new() { Op = Op.ViewClan },
            Clan = new() { Id = 2, Players = { new CsClanWarPlayer { Uin = 501, Sync = new() { State = State.Idle, TargetGrid = 1001 } } } },
        });
        _game.Run(0.1f);
        Assert.Single(_game.Scene.Children, child => child.SceneObject.Name == "GuildPlayer");
        Assert.Equal(0, Shown("Battle"));
    }

    [Theory]
    [InlineData("UpdateLoadingProgress", 1)]
    [InlineData("UpdateLoadingProgress", 2)]
    [InlineData("LoadStageDone", 1)]
    [InlineData("LoadStageDone", 1, true)]
    public void AMapThatScriptsLeaveWhileItLoadsComesOnlyIfTheyComeBack(string call, int time, bool comesBack = false)
    {
        void Enter()
        {
            _league.MyGuildId = 1;
            _league.EnterGuildLeague();
        }
        void Leave() => Tell(new() { Req = new() { Op = Op.Leave } });
        void Act()
        {
            Leave();
            if (comesBack)
                Enter();
        }
        Leave();
        _game.Run(0.2f);
        HostLuaBridge.Functions = new ActingScripts(call, Act, time);
        Enter();
        _game.Run(1f);
        HostLuaBridge.Functions = null;
        Assert.Equal(comesBack, SceneObject.Find("/Bg") != null);
        Assert.Equal(comesBack, _game.Get<GuildLeagueMediator>().IsMapShown);
        Assert.DoesNotContain(_game.Complaints, text => text.StartsWith("Error"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AFingerTapsAndDragsTheMapAsTheMouseDoesAndNeitherReachesItThroughAPanel(bool isFinger)
    {
        Camera camera = SceneObject.Find("/8103Camera")!.GetComponent<Camera>()!;
        Vector3 tile = camera.WorldToScreenPoint(SceneObject.Find("/Grid")!.GetComponent<TileMap>()!.CellToWorld(1, 0));
        void Feed(float x, bool down)
        {
            var place = new Vector2(x, tile.Y);
            if (isFinger)
                Platform.Input.FeedTouch(1, place, down);
            Platform.Input.FeedMouse(isFinger ? default : place);
            Platform.Input.FeedButton(0, down && !isFinger);
            _game.Run(0.05f);
        }
        (bool IsTapped, bool IsMoved) Try()
        {
            var scripts = new ActingScripts("ClickTileGuildLeague", static () => { });
            HostLuaBridge.Functions = scripts;
            Feed(tile.X, true);
            Feed(tile.X, false);
            float before = camera.Transform.Position.X;
            Feed(tile.X, true);
            Feed(tile.X - 96f, true);
            Feed(tile.X - 96f, false);
            return (scripts.HaveActed, MathF.Abs(camera.Transform.Position.X - before - 1f) < 0.01f);
        }
        Assert.Equal((true, true), Try());
        Canvas canvas = new SceneObject("Canvas", null, rect: true).AddComponent<Canvas>();
        canvas.Mode = CanvasMode.Overlay;
        new SceneObject("Panel", canvas.Transform, rect: true).AddComponent<Image>().RectTransform!.SizeDelta = new(1080f, 1000f);
        Assert.Equal((false, false), Try());
    }

    [Fact]
    public void ABattleTakesTheMapsPlaceAndLeavingTheLeagueDoesntStopIt()
    {
        Camera camera = _game.Get<ClientOnly.BattleCamera.CameraMediator>().MainCamera!;
        StageProxy stage = _game.Facade.RetrieveProxy<StageProxy>();
        stage.MsgPWorldEnterRes(BattleDriver.Sample("duel"));
        stage.EnterStage();
        _game.Run(0.2f);
        Assert.True(camera.Enabled);
        Assert.Null(SceneObject.Find("/Bg"));
        _game.Facade.Pause = false;
        Tell(new() { Req = new() { Op = Op.Leave } });
        _game.Run(0.2f);
        Assert.False(_game.Facade.Pause);
        Assert.True(stage.IsInStage);
    }

    [Fact]
    public void NewsDuringABattleLeavesNobodyBehindForTheNextVisit()
    {
        StageProxy stage = _game.Facade.RetrieveProxy<StageProxy>();
        stage.MsgPWorldEnterRes(BattleDriver.Sample("duel"));
        stage.EnterStage();
        _game.Run(0.2f);
        Player(500, State.Move);
        Assert.DoesNotContain(_game.Scene.Children, child => child.SceneObject.Name == "GuildPlayer");
        stage.ExitStage();
        (_league.MyGuildId, _league.MyPlayerId) = (1, 500);
        _league.EnterGuildLeague();
        _game.Run(1f);
        Tell(new() { Req = new() { Op = Op.Leave } });
        _game.Run(0.2f);
        Assert.Null(SceneObject.Find("/Bg"));
        Assert.True(_game.Get<ClientOnly.BattleCamera.CameraMediator>().MainCamera!.Enabled);
    }
}

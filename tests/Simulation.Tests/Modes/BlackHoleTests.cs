using CSCommon.BlackHole;
using CSCommon.BlackHole.Data;

namespace Ombrel.Simulation.Tests.Modes;

public sealed class BlackHoleTests : IDisposable
{
    private TestGame _game = null!;
    private BattleDriver _driver = null!;

    private BlackHoleProxy Mode => _game.Get<BlackHoleProxy>();
    private List<BlackHoleData> Holes => Mode.Manager.BlackHoleList;

    public void Dispose() => _game.Dispose();

    // Holes begin with 100 gold and a radius of 1; the second level costs 110 and is twice as large.
    private void Enter(int players = 1, int robots = 0, int teamSize = 1, string gold = "", int time = 60)
    {
        _game = new TestGame(
            ("Map", "90|Plain|20000,20000|1000||1000,1000|0|0||5000,10000,10000,5000,10000,10000,15000,15000||||"),
            ("PworldBlackHoleDef", $"90|{time}000|90|100|0|90|0|{robots}"),
            ("BlackHoleLevel", "1|110|1000|9000|4000|2000|-500|200|300\n2|300|2000|9000|4000|2000|-500|200|300\n3|0|3000|9000|4000|2000|-500|200|300\n4|0|3000|9000|4000|2000|-500|200|300\n5|0|3000|9000|4000|2000|-500|200|300"),
            ("BlackHoleGold", "1|coin|1000|5\n2|chest|1500|250"),
            ("GoldLayout90", gold));
        _driver = new BattleDriver(_game.Facade);
        var response = new CsPworldEnterRes
        {
            Id = "holes", Seed = 1, Uin = 1,
            Req = new CsPworldEnterReq { Type = CsPworldType.PworldtypeBlackHole, DefId = 90, TeammateCnt = teamSize },
        };
        for (uint uin = 1; uin <= players; uin++)
        {
            // The others are played by the server, so that the battle stays here.
            response.Players.Add(new CsPworldPlayer
            {
                Uin = uin, Info = new() { Name = "p" + uin, DressData = new() },
                State = uin == 1 ? PworldPlayerState.PpsOnline : PworldPlayerState.PpsRobot,
            });
        }
        _driver.Enter(response);
    }

    [Theory]
    [InlineData(1, 0, 1, "1:0")]
    [InlineData(1, 4, 1, "1:1 r:2 r:3 r:4 r:5")]
    [InlineData(1, 4, 3, "1:1 r:1 r:1 r:2 r:2")]
    [InlineData(2, 1, 1, "1:1 2:1")]
    [InlineData(3, 5, 0, "1:1 2:1 3:1 r:2 r:3 r:4")]
    public void PlayersAreOneTeamAndRobotsFillTheRest(int players, int robots, int teamSize, string camps)
    {
        Enter(players, robots, teamSize);
        Assert.Equal(camps, string.Join(' ', Holes.Select(hole => $"{(hole.Name is ['p', var digit] ? digit : 'r')}:{hole.Camp}")));
        // On the spawn points in turn, with the face to the middle.
        Assert.Contains(Holes, hole => hole.Position == TroopField.At(5, 10) && hole.Rotation == fix.Zero);
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void GoldBuysALevelAndCanBeTheEnd()
    {
        Enter();
        BlackHoleData hole = Holes[0];
        Mode.UpdateGold(hole, -10);
        Mode.UpdateGold(hole, 30);
        Assert.Equal((2, 10, 2), (hole.Level.Level, hole.Gold, (int)hole.Radius));
        Mode.UpdateGold(hole, 600);
        Assert.Equal((3, 310), (hole.Level.Level, hole.Gold));
        Mode.UpdateGold(hole, -310);
        Assert.True(hole.IsDead);
        _driver.Play(35);
        Assert.Empty(Holes);
        _driver.Play(600);
        Assert.Equal((310, 0), (_driver.Result.BlackHole.Point, _driver.Result.BlackHole.Rank));
    }

    /// <summary>It has less gold now than those that never moved.</summary>
    [Fact]
    public void WhoHasGrownIsTheFirst()
    {
        Enter(robots: 4);
        Mode.UpdateGold(Mode.Manager.MyHole!, 30);
        Assert.Equal(20, Mode.Manager.MyHole!.Gold);
        Mode.TimeUp();
        Assert.Equal((30, 1), (_driver.Result.BlackHole.Point, _driver.Result.BlackHole.Rank));
    }

    /// <summary>
    /// A level that takes a hole's last gold ends it. The sample's gold comes in tens, but for the one that each hole begins with:
    /// so nobody ever has just a level's price. And who has little left isn't drained by those who never grew.
    /// </summary>
    [Fact]
    public void NobodyDiesOfTheSamplesLevels()
    {
        _game = new TestGame();
        BlackHoleManager tables = Mode.Manager;
        BlackHoleConfig battle = tables.GetConfig(1)!;
        Assert.InRange(battle.InitialGold % 10 * (battle.RobotCount + 1), 1, 9);
        List<int> tens = [.. Enumerable.Range(1, 4).Select(coin => tables.GetGoldConfig(coin)!.Value)];
        for (int level = 1; tables.GetLevelConfig(level) is { IsMaxLevel: false } row; level++)
        {
            tens.AddRange(row.UpgradeExp, fix.FloorToInt(row.Suck * battle.InitialGold));
            Assert.Equal(fix.Zero, row.ExtraSuck);
        }
        Assert.DoesNotContain(tens, gold => gold % 10 != 0);
        Assert.Equal(fix.Zero, tables.GetLevelConfig(1)!.Suck);
    }

    [Fact]
    public void AHoleEatsWhatItReachesAndIsLargeEnoughFor()
    {
        Enter(gold: "1|6000,0,10000\n1|6001,0,9000\n2|5000,0,10000\n0|5000,0,10000\n7|5000,0,5000\n1|12000,0,10000");
        int shaken = 0;
        _game.Facade.AddEventListener(MEventType.ShakeGold, _ => shaken++, 0);
        _driver.Play(2);
        Assert.Equal(5, Mode.Manager.TotalGold);
        Assert.Equal(2, shaken);
        Assert.Contains("黑洞金币配置", Assert.Single(_game.Complaints));

        // Drawn in, it is eaten a frame after it has come.
        BlackHoleData hole = Holes[0];
        hole.Position = TroopField.At(14, 10);
        Mode.SuckGold(hole);
        _driver.Play(20);
        Assert.Equal(10, Mode.Manager.TotalGold);
        // The next level took all of it.
        Assert.True(hole.IsDead);
        Assert.Single(_game.Complaints);
    }

    /// <summary>The second piece pays for a level with all that the hole has; with a third there is something left.</summary>
    [Theory]
    [InlineData(2, true, 0)]
    [InlineData(3, false, 5)]
    public void AHoleLivesOnWhatLiesInItAfterALevel(int pieces, bool isDead, int gold)
    {
        Enter(gold: string.Join('\n', Enumerable.Repeat("1|5500,0,10000", pieces)));
        BlackHoleData hole = Holes[0];
        _driver.Play(2);
        Assert.Equal((isDead, gold, 2), (hole.IsDead, hole.Gold, hole.Level.Level));
        _driver.Play(35);
        Assert.Equal(isDead ? 0 : 1, Holes.Count);
        // Its own end still takes three seconds.
        Mode.UpdateGold(hole, -gold);
        _driver.Play(25);
        Assert.Equal(isDead ? 0 : 1, Holes.Count);
        _driver.Play(10);
        Assert.Empty(Holes);
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void TheRicherHoleDrainsAndHoldsThePoorerOne()
    {
        Enter(players: 2);
        (BlackHoleData rich, BlackHoleData poor) = (Holes[0], Holes[1]);
        Mode.UpdateGold(poor, -95);
        rich.Position = TroopField.At(10, 10);
        poor.Position = TroopField.At(11, 10);
        fix speed = poor.Speed;
        _driver.Play(12);
        // Half covered: a share of 0.35 of 100 gold, of which there are 5.
        Assert.Equal((0, 105), (poor.Gold, rich.Gold));
        Assert.True(poor.IsDead && poor.Speed < speed);
    }

    [Fact]
    public void TheJoystickMovesAHole()
    {
        Enter(players: 2);
        var input = new CsInput { JoystickState = CsJoystickState.Roll, Radians = 0 };
        var frame = new CsFrame { Players = { new CsPworldPlayer { Uin = 1, Gaming = new() { Input = input } } } };
        BlackHoleData hole = Mode.Manager.GetBlackHole(1)!;
        fix start = hole.Position.x;
        Mode.HandleInput(frame);
        _driver.Play(10);
        Assert.InRange((double)(hole.Position.x - start), 2, 5);
        input.JoystickState = CsJoystickState.Stop;
        Mode.HandleInput(frame);
        Assert.True(hole.IsStatic);
    }
}

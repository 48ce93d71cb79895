using CSCommon.CommanderSealDungeon;
using CSCommon.CommanderSealDungeon.Data;

namespace Ombrel.Simulation.Tests.Modes;

public sealed class CommanderSealTests : IDisposable
{
    private TestGame _game = null!;
    private BattleDriver _driver = null!;
    private DungeonFight _fight = null!;

    private CsPworldLeaveSoliderStamp Result => _driver.Result.SoliderStamp;

    public void Dispose() => _game.Dispose();

    // A field 10 wide; soldiers of width 1 march 0.3 a frame. The waves are "z|units|stars", and stand on the middle line.
    private void Enter(int squad, string waves, string monsters = "", int soldier = 91)
    {
        _game = new TestGame(
            ("CommanderSealDef", "90|1|90|1008|||||||300"),
            ("GroupSealDef", $"90|10000,60000|{soldier}|{squad}"),
            ("CommanderSealMonsterDef", "91|spearman|1|1|1|1|1|0|0|1000,1000\n92|bowman|1|1|1|1|1|0|0|1000,1000\n" + monsters),
            ("CommanderSealSpawnDef", string.Join('\n', waves.Split('\n').Select(wave => "90|5000," + wave))));
        _driver = new BattleDriver(_game.Facade);
        _game.Facade.AddEventListener(MEventType.AddDungeonManager, args => _fight = args.GetData<DungeonFight>(), 0);
        _driver.Enter(new CsPworldEnterRes
        {
            Id = "run", Seed = 1, Uin = 1, Req = new() { Type = CsPworldType.PworldtypeSoliderStamp, DefId = 90 },
            Players = { new CsPworldPlayer { Uin = 1, Info = new() { Name = "p", DressData = new() } } },
        });
    }

    /// <summary>Of two gates side by side only the one that is touched first counts, and once.</summary>
    [Theory]
    [InlineData(10, 5, 15)]
    [InlineData(11, 3, 7)]
    [InlineData(12, 3, 30)]
    [InlineData(12, 1, 10)]
    [InlineData(12, 0, 10)]
    [InlineData(13, 3, 4)]
    [InlineData(13, 4, 3)]
    public void AGateChangesTheSquad(int effect, int count, int left)
    {
        Enter(10, "8000|93000,0,0,93000,0,100|0\n55000|92000,0,0|0", $"93|More|3|1|0|0|0|{effect}|{count}|4000,400");
        _driver.Play(40);
        Assert.Equal(left, _fight.MySoldiers.Count);
        Assert.Empty(_game.Complaints);
    }

    /// <summary>The last of a squad meets his enemies away from where he stood in it.</summary>
    [Fact]
    public void AMeleeEndsWhereverItIs()
    {
        _game = new TestGame();
        _driver = new BattleDriver(_game.Facade);
        CsPworldEnterRes response = BattleDriver.Sample("commander-seal");
        response.Seed = 4;
        _driver.Enter(response);
        _driver.Play(1500);
        Assert.True(_driver.IsFinished);
    }

    [Fact]
    public void TheSquadStandsInRings()
    {
        Enter(8, "55000|92000,0,0|0");
        fix3[] places = [.. _fight.MySoldiers.Select(soldier => soldier.SoldierData.Position1)];
        Assert.Equal(fix3.zero, places[0]);
        Assert.All(places[1..7], place => Assert.InRange((double)place.length, 0.99, 1.01));
        Assert.InRange((double)places[7].length, 1.99, 2.01);
        Assert.Equal(8, places.Distinct().Count());
        // A third of a width for each half ring.
        Assert.InRange((double)_fight.OffsetX, 0.832, 0.834);
    }

    [Fact]
    public void TheJoystickSteersWithinTheField()
    {
        Enter(7, "55000|92000,0,0|0");
        var input = new CsInput { JoystickState = CsJoystickState.Roll, Directionx = -50000 };
        var frame = new CsFrame { Index = 1, Players = { new CsPworldPlayer { Uin = 2, Gaming = new() { Input = input } } } };
        CommanderSealDungeonProxy mode = _game.Get<CommanderSealDungeonProxy>();
        fix3 start = _fight.OffsetPos;
        mode.EnterFrame(fix.Half, frame);
        Assert.Equal(start.x, _fight.OffsetPos.x);
        frame.Players[0].Uin = 1;
        for (int i = 0; i < 100; i++)
            mode.EnterFrame(fix.Half, frame);
        // Half a unit is left between the outermost soldier and the side.
        Assert.InRange((double)_fight.MySoldiers.Min(soldier => soldier.SoldierData.Position.x), 0.99, 1.01);
        Assert.InRange((double)(_fight.OffsetPos.z - start.z), 30.2, 30.4);
    }

    [Fact]
    public void AStrongEnemyAndAStrongSoldierLoseTheDifference()
    {
        Enter(1, "10000|94000,0,0|3", "93|spearman|1|5|1|1|1|0|0|1000,1000\n94|golem|1|3|1|1|1|0|0|1000,1000", 93);
        CommanderSealMonsterData mine = _fight.MySoldiers[0].SoldierData;
        while (mine.Hp == 5)
            Assert.Equal(1, _driver.Play(1));
        Assert.Equal(3, mine.Hp);
        _driver.Play(1);
        Assert.Equal(1, mine.Hp);
        // Nobody is left: it marches off the field.
        _driver.Play(300);
        Assert.Equal((3, 1), (Result.Star, Result.LivingSoliders));
    }

    /// <summary>Of the waves that a lost squad has met, the last two don't count.</summary>
    [Theory]
    [InlineData("8000||1\n12000||2\n16000||3\n20000|95000,0,0|3", 2)]
    [InlineData("8000||1\n12000||0\n16000||3\n20000|95000,0,0|3", 1)]
    [InlineData("12000||1\n20000|95000,0,0|3", 0)]
    public void ALostRunIsWorthWhatWasPassed(string waves, int stars)
    {
        Enter(1, waves, "95|Stakes|4|1|0|0|0|0|0|9000,1000");
        _driver.Play(300);
        Assert.True(_driver.IsFinished);
        Assert.Equal((stars, 0), (Result.Star, Result.LivingSoliders));
    }

    [Fact]
    public void LeavingRemovesEveryUnitOnce()
    {
        Enter(5, "8000|92000,-3000,0,93000,3000,0|0", "93|More|3|1|0|0|0|10|5|1000,400");
        _driver.Play(2);
        List<object?> removed = [];
        _game.Facade.AddEventListener(MEventType.RemoveRoleFromMap, args => removed.Add(args.GetData<object>()), 0);
        _game.Facade.AddEventListener(MEventType.RemoveCommanderSealDungeonItem, args => removed.Add(args.GetData<object>()), 0);
        _driver.Leave();
        Assert.Equal(7, removed.Count);
        Assert.Equal(7, removed.Distinct().Count());
        Assert.False(_game.Get<CommanderSealDungeonProxy>().IsEnabled);
    }
}

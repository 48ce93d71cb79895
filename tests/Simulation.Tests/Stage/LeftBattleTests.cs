using CSCommon.Gamepad;
using MVC.Scheduler;
using Protocol;

namespace Ombrel.Simulation.Tests.Stage;

public class LeftBattleTests
{
    private const int Frames = 300;

    public static TheoryData<string> Samples => PastTests.Samples;

    /// <summary>Also by another game: the program may have started anew in another language.</summary>
    [Theory]
    [MemberData(nameof(Samples))]
    public void GoesOnWhereItWasLeft(string sample)
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample(sample));
        Play(game, driver, seed: 1);
        game.Get<GamepadProxy>().Manager.JoystickState = CsJoystickState.Stop;
        driver.Play(1);
        CsFrameRes played = game.Facade.FakeServer.PlayedFrames(game.Facade.LogicFrame.Current!);
        int count = game.Facade.LogicFrame.FrameIndex;

        using var next = new TestGame();
        var nextDriver = new BattleDriver(next.Facade);
        nextDriver.Enter(BattleDriver.Sample(sample));
        next.Facade.FakeServer.CatchUp(played, count);
        Assert.Equal(State(game), State(next));
        Play(game, driver, seed: 2);
        Play(next, nextDriver, seed: 2);
        Assert.Equal(State(game), State(next));
    }

    [Fact]
    public void NobodyMarchesOnWhoseStickWasLetGo()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("season"));
        game.Get<GamepadProxy>().Manager.JoystickState = CsJoystickState.Roll;
        driver.Play(5);
        Assert.False(game.Get<TroopsProxy>().Manager.MyTroop!.IsStatic);
        CsFrameRes played = game.Facade.FakeServer.PlayedFrames(game.Facade.LogicFrame.Current!);
        driver.Leave();
        driver.Enter(BattleDriver.Sample("season"));
        game.Facade.FakeServer.CatchUp(played, 5);
        driver.Play(2);
        Assert.True(game.Get<TroopsProxy>().Manager.MyTroop!.IsStatic);
    }

    /// <summary>
    /// A battle that was left halted waits for the player, who may skip the rest before another frame is played. Scripts may do
    /// so while it is caught up.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoComesBackMaySkipTheRest(bool byScripts)
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("clan-league"));
        driver.Play(700);
        CsFrameRes played = game.Facade.FakeServer.PlayedFrames(game.Facade.LogicFrame.Current!);
        int count = game.Facade.LogicFrame.FrameIndex;
        driver.Leave();
        driver.Enter(BattleDriver.Sample("clan-league"));
        if (byScripts)
            HostLuaBridge.Functions = new ActingScripts("UpdateStageTime", game.Facade.FakeServer.Skip, 650);
        game.Facade.FakeServer.CatchUp(played, count);
        if (!byScripts)
            game.Facade.FakeServer.Skip();
        driver.Play(1000);
        Assert.True(driver.IsFinished);
    }

    [Fact]
    public void ABattleSkippedAtOnceKnowsNothingOfTheLastInput()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        string expected = Skip();
        driver.Enter(BattleDriver.Sample("season"));
        GamepadManager input = game.Get<GamepadProxy>().Manager;
        (input.JoystickState, input.Direction) = (CsJoystickState.Roll, new(60f, 0f));
        driver.Play(1);
        driver.Leave();
        Assert.Equal(expected, Skip());

        string Skip()
        {
            driver.Enter(BattleDriver.Sample("arena"));
            game.Facade.FakeServer.Skip();
            driver.Play(1000);
            Assert.True(driver.IsFinished);
            string result = driver.Result.ToString();
            driver.Leave();
            return result;
        }
    }

    /// <summary>Whoever hears of something may leave the battle and enter another before the frame is over.</summary>
    [Theory]
    [InlineData("duel", "StartCd")]
    [InlineData("duel", "UpdateStageTime")]
    [InlineData("duel", "SkipView")]
    [InlineData("duel", "a timer")]
    [InlineData("season", "UpdateGroupPower")]
    [InlineData("season", "TroopDie")]
    [InlineData("tower-dungeon", "WaveEnd")]
    [InlineData("gold-dungeon", "GameTime")]
    [InlineData("gold-dungeon", "GameOver")]
    [InlineData("arena", "SkipView", true)]
    [InlineData("arena", "HeroDie", true)]
    public void ABattleLeftInTheMiddleOfAFrameEndsThere(string sample, string call, bool isSkipped = false)
    {
        using var fresh = new TestGame();
        BattleTrace expected = BattleTrace.Play(fresh.Facade, BattleDriver.Sample("season"), 100);

        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample(sample));
        if (isSkipped)
            game.Facade.FakeServer.Skip();
        var scripts = new ActingScripts(call, () =>
        {
            driver.Leave();
            driver.Enter(BattleDriver.Sample("season"));
        });
        HostLuaBridge.Functions = scripts;
        Scheduler.Instance.DelayCall(0.3f, static _ => HostLuaBridge.CallFunction("a timer"));
        Limited.While(() => !scripts.HaveActed, () => driver.Play(1));
        Assert.Null(expected.DifferenceTo(BattleTrace.Follow(game.Facade, driver, 100)));
        Assert.DoesNotContain(game.Complaints, text => text.StartsWith("Error"));
    }

    private static void Play(TestGame game, BattleDriver driver, int seed)
    {
        var random = new Random(seed);
        GamepadManager input = game.Get<GamepadProxy>().Manager;
        for (int i = 0; i < Frames; i++)
        {
            int dice = random.Next(20);
            if (dice < 10)
                (input.JoystickState, input.Radians) = (CsJoystickState.Roll, random.NextSingle() * 6f - 3f);
            else if (dice < 12)
                input.JoystickState = CsJoystickState.Stop;
            else if (dice < 14)
                input.AddButton(random.Next(1, 34));
            driver.Play(1);
        }
    }

    private static string State(TestGame game) => new BattleState(game.Facade).Changes();
}

using Ombrel.Kernal;

namespace Ombrel.Simulation.Tests.Stage;

public class SideBySideTests
{
    private const int Frames = 400;

    /// <summary>Nothing of a battle is shared: two that are played in turn are those of two processes.</summary>
    [Theory]
    [InlineData("season", "tower-defence")]
    [InlineData("rift", "black-hole")]
    [InlineData("mid-road", "clan-guardian")]
    [InlineData("equipment", "simulation")]
    [InlineData("bounty", "bounty")]
    public void TwoBattlesInOneProcess(string one, string other)
    {
        using var game = new TestGame();
        using var second = new GameFacade();
        BattleTrace[] together = Play((game.Facade, one), (second, other));
        Assert.Null(Play((game.Facade, one))[0].DifferenceTo(together[0]));
        Assert.Null(Play((second, other))[0].DifferenceTo(together[1]));
    }

    private static BattleTrace[] Play(params (GameFacade Facade, string Sample)[] battles)
    {
        BattleDriver[] drivers = [.. battles.Select(battle => new BattleDriver(battle.Facade))];
        BattleTrace[] traces = [.. battles.Select(_ => new BattleTrace())];
        for (int i = 0; i < battles.Length; i++)
            drivers[i].Enter(BattleDriver.Sample(battles[i].Sample));
        for (int frame = 0; frame < Frames; frame++)
        {
            for (int i = 0; i < battles.Length; i++)
            {
                if (drivers[i].Play(1) > 0 && frame % 10 == 0)
                    traces[i].Take(battles[i].Facade);
            }
        }
        foreach (BattleDriver driver in drivers)
            driver.Leave();
        return traces;
    }
}

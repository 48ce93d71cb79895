using CSCommon.Stage;
using Protocol;

namespace Ombrel.Simulation.Tests.Stage;

public class DuelTests
{
    [Fact]
    public void TwoArmiesFightToTheEnd()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("duel"));
        driver.Play(4000);
        Assert.True(driver.Result.Duel.IsWin);
        Assert.Empty(game.Complaints);
        driver.Leave();
    }
}

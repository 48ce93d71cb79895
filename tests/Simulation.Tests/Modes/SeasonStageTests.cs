using CSCommon.Stage;
using CSCommon.Troops;
using CSCommon.Troops.Data;
using Protocol;

namespace Ombrel.Simulation.Tests.Modes;

public class SeasonStageTests(ITestOutputHelper output)
{
    [Fact]
    public void Probe()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("season"));
        output.WriteLine(driver.Result.ToString());
        for (int i = 0; i < 200 && !driver.IsFinished; i++)
        {
            driver.Play(10);
            if (i % 10 != 0) continue;
            output.WriteLine($"--- {i} {game.Get<StageProxy>().Time}");
            foreach (TroopData troop in game.Get<TroopsProxy>().Manager.Troops)
                output.WriteLine($"{troop.Id} {troop.Name} power {troop.Power} std {troop.StandardPower} pos {troop.Position} heroes {troop.Heroes.Count} soldiers {troop.Soldiers.Count} target {troop.Target?.Id} attacking {troop.IsAttacking}");
        }
        output.WriteLine(driver.Result.ToString());
        foreach (string s in game.Complaints.Take(20)) output.WriteLine(s);
    }
}

using Ombrel.Simulation.Tests.Stage;

namespace Ombrel.Simulation.Tests.Monster;

public class HuntTests
{
    [Fact]
    public void TheSampleHuntIsTheSameTwice()
    {
        using var game = new TestGame();
        BattleTrace first = BattleTrace.Play(game.Facade, BattleDriver.Sample("hunt"));
        BattleTrace.Play(game.Facade, BattleDriver.Sample("season"), frames: 300);
        Assert.Null(first.DifferenceTo(BattleTrace.Play(game.Facade, BattleDriver.Sample("hunt"))));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void TroopsAndMonstersMeet()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("hunt"));
        List<MonsterGroupData> groups = game.Get<WildMonsterProxy>().Manager.Groups;
        int fallen = 0;
        var fought = new HashSet<int>();
        Limited.While(() => !driver.IsFinished, () =>
        {
            int before = groups.Count;
            driver.Play(1);
            fallen += int.Max(0, before - groups.Count);
            fought.UnionWith(groups.Where(group => group.IsAttacking).Select(group => group.GroupConfigId));
        });
        Assert.True(fallen >= 3 && fought.Count >= 4, $"{fallen} groups fell, {fought.Count} kinds fought");
    }
}

using CSCommon.SpringWater;

namespace Ombrel.Simulation.Tests.Ai;

public class SpringWaterTests
{
    /// <summary>Every half second 10 percent for everybody within 6 and the troop's own radius; height doesn't matter.</summary>
    [Fact]
    public void WhoStandsNearIsHealed()
    {
        using var game = new TestGame(("Misc", "32|500,6000,100|"), ("SeasonStage", "2|180000|2|1|0|0|0|60000||0|0|1|180000|1||0|0|0|||1000"));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("season"));
        TroopData troop = game.Get<TroopsProxy>().Manager.MyTroop!;
        RoleData hero = troop.Leaders[0], soldier = troop.Followers[0];
        SpringWaterProxy springs = game.Get<SpringWaterProxy>();

        Assert.Equal((0, 0), HealsInOneSecond(troop.PickUpRadius + 6 + (fix)1 / 100));
        Assert.Equal((2, 2), HealsInOneSecond(9));

        (int, int) HealsInOneSecond(fix distance)
        {
            hero.Hp = hero.MaxHp / 2;
            soldier.Hp = soldier.MaxHp / 2;
            springs.Clear();
            springs.AddSpringWater([troop.Position + new fix3(distance, 9, 0)]);
            driver.Play(10);
            return (Tenths(hero), Tenths(soldier));
        }

        static int Tenths(RoleData role) => fix.RoundToInt((role.Hp / role.MaxHp - fix.Half) * 10);
    }
}

namespace Ombrel.Simulation.Tests.Stage;

public class BrokenTableTests
{
    /// <summary>A fault in a table is told in a line, and what is left of the battle is played.</summary>
    [Theory]
    [InlineData("SoliderItemDef", "2003|short", "SoliderItemDef: the row 2003 has 2 cells instead of 18")]
    [InlineData("SoliderLevelDef", "2003001|short", "SoliderLevelDef: the row 2003001 has 2 cells instead of 5")]
    [InlineData("HeroStepDef", "100301|short", "HeroStepDef: the row 100301 has 2 cells instead of 8")]
    [InlineData("PassiveImpact", "302|42||1|0|||100|3|3000,3000,1799000,1000", "找不到 Buff 配置， id：1799 level: 1")]
    [InlineData("Map", "1004|Arena|60000,40000|1000|111|1000,1000|0|0||10000,20000,50000,20000||||",
        "Map 1004: 2400 path cells expected, 3 given; the others are blocked")]
    public void IsToldAndPlayGoesOn(string table, string row, string complaint)
    {
        using var game = new TestGame((table, row));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("arena"));
        driver.Play(4000);
        Assert.True(driver.IsFinished);
        Assert.Equal(["Error " + complaint], game.Complaints);
    }

    /// <summary>A count or a size that no machine could compute freezes nobody.</summary>
    [Theory]
    [InlineData("season", "SoldierSpawner", "1|1000|2147483647,2147483647|5|0", "No more than 20000 units")]
    [InlineData("tower-defence", "BulletEmission", "2|400,0|0|1|1000|2147483647|0|7002||0|0", "No more than 10000 bullets")]
    [InlineData("rift", "MysteryLandFeature", "2|0||||3004|500|1200|2147483647|0|0|0|0|0|0|", "No more than 40000 things move")]
    [InlineData("arena", "Map", "1004|Arena|60000,2147483647|1000||1000,1000|0|0||10000,20000,50000,20000||||", "Map 1004: no side may be longer than 1000")]
    public void HasNumbersBeyondAllMeasure(string sample, string table, string row, string complaint)
    {
        using var game = new TestGame((table, row));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample(sample));
        Assert.Equal(60, driver.Play(60));
        Assert.Contains(game.Complaints, text => text.Contains(complaint));
    }

    /// <summary>An army of that size never comes together, and the next battle begins.</summary>
    [Fact]
    public void AnArmyBeyondAllMeasureIsNotMade()
    {
        using var game = new TestGame(("StageStyle", "2|1002|0|0|2|0|20000|100000|10,20|3|||2000,2000000000,2000000001"));
        var driver = new BattleDriver(game.Facade);
        Assert.Throws<InvalidOperationException>(() => driver.Enter(BattleDriver.Sample("season")));
        driver.Leave();
        driver.Enter(BattleDriver.Sample("campaign"));
        driver.Play(4000);
        Assert.True(driver.IsFinished);
    }

    [Fact]
    public void WithoutItsConstantsNobodyHasPower()
    {
        using var game = new TestGame(("Misc", "251|2718"));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("duel"));
        driver.Play(4000);
        Assert.True(driver.IsFinished);
        Assert.Equal("Error Misc: rows 3, 4 and 251 must give the power of units; all powers are 0", Assert.Single(game.Complaints));
    }

    [Fact]
    public void AnUnknownHeroStaysAway()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        CsPworldEnterRes response = BattleDriver.Sample("arena");
        response.Players[0].Info.Formation[0].FormationItems[2].Hero.DefId = 77;
        driver.Enter(response);
        driver.Play(4000);
        Assert.True(driver.IsFinished);
        Assert.Equal("Error 无法获取英雄数据， 请求的id:77", Assert.Single(game.Complaints));
    }

    /// <summary>Without its map a battle can't begin; the next one can.</summary>
    [Theory]
    [InlineData("ArenaMiscDef", "16|77000", "地图表找不到这个地图配置: 77")]
    [InlineData("Map", "1004|short", "Map: the row 1004 has 2 cells instead of 14")]
    public void WithoutItsMapABattleWaitsToBeLeft(string table, string row, string complaint)
    {
        using var game = new TestGame((table, row));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("arena"));
        driver.Play(20);
        Assert.Equal(fix.Zero, game.Get<StageProxy>().TotalTime);
        driver.Leave();

        driver.Enter(BattleDriver.Sample("campaign"));
        driver.Play(4000);
        Assert.True(driver.IsFinished);
        Assert.Equal("Error " + complaint, Assert.Single(game.Complaints));
    }
}

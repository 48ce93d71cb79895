using CSCommon.SeasonStage;
using CSCommon.SeasonStage.Data;
using Ombrel.Simulation.Tests.Stage;

namespace Ombrel.Simulation.Tests.Modes;

public class SeasonStageTests
{
    private const string Stage = "2|180000|1|1|0|0|0|1000|1000,1000|0|0|1|0|1||0|0|0|||1000";

    /// <summary>The player's hit points decide who dies first.</summary>
    [Theory]
    [InlineData(10, 2, 0)]
    [InlineData(500_000, 1, 1)]
    public void WhoDiesFirstRanksLast(int hitPoints, int rank, int count)
    {
        using var game = new TestGame(("SeasonStage", Stage.Replace("|1000|1000,1000|", "|60000|1000,1001|")));
        CsPworldEnterRes response = BattleDriver.Sample("season");
        foreach (CsFormationItem item in response.Players[0].Info.Formation[0].FormationItems.Values)
        {
            item.Hero.Hero.HeroAttr.Single(attribute => attribute.Id == (int)Properties.Property.MaxHp).Value = hitPoints;
            item.Hero.Hero.SoldAttr.Single(attribute => attribute.Id == (int)Properties.Property.MaxHp).Value = hitPoints;
        }
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        driver.Play(1799);
        Assert.True(driver.IsFinished);
        Assert.Equal((rank, count), (driver.Result.Season.Rank, driver.Result.Season.Count));
        driver.Leave();
    }

    [Fact]
    public void OtherBattlesLeaveNothingBehind()
    {
        using var game = new TestGame();
        BattleTrace first = BattleTrace.Play(game.Facade, BattleDriver.Sample("season"));
        BattleTrace.Play(game.Facade, BattleDriver.Sample("duel"));
        CsPworldEnterRes other = BattleDriver.Sample("season");
        (other.Seed, other.Req.DefId, other.Req.TeammateCnt) = (5, 3, 2);
        BattleTrace.Play(game.Facade, other);
        Assert.Null(first.DifferenceTo(BattleTrace.Play(game.Facade, BattleDriver.Sample("season"))));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void FewerWinsThanNoneAreNone()
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("season");
        (response.ComboType, response.Combo, response.Players[0].Info.Grade) = (1, -3, 3);
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        Assert.Equal(10, driver.Play(10));
    }

    /// <summary>
    /// The player's end is told at once, the battle goes on until one is left; that one has won. A map that the stage doesn't
    /// have is its first.
    /// </summary>
    [Fact]
    public void ACustomRoomIsFoughtToTheLast()
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.Req.Type = CsPworldType.PworldtypeCustom;
        response.Room = new CsCustomRoom { MapId = 99, RoomType = -1, SoliderType = 1, FightType = FightType.Avg };
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        TroopsProxy troops = game.Get<TroopsProxy>();
        TroopData mine = troops.Manager.MyTroop!;
        Assert.All(troops.Manager.Troops, troop => Assert.True(troop == mine || troop.StandardPower == mine.Power));
        foreach (TroopData robot in troops.Manager.Troops.Where(troop => troop.IsRobot).ToArray())
        {
            Assert.False(driver.IsFinished);
            game.Kill(robot);
        }
        Assert.True(driver.IsFinished);
        Assert.Equal((1, 5), (driver.Result.Season.Rank, driver.Result.Season.Count));
    }

    [Fact]
    public void APromotionIsWonWithItsMonster()
    {
        using var game = new TestGame(("SeasonStage", "2|180000|4|1|0|0|0|1000||0|0|1|0|1||0|0|0||3002|1000"));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("season"));
        RoleManager monsters = game.Get<CSCommon.Role.RoleProxy>().Manager;
        foreach ((int monster, bool isWon) in new[] { (3003, false), (3002, true) })
        {
            game.Get<FightProxy>().Calculator.TakeDamage(
                monsters.GetRoleBySerialNumber(monster)!, fix.MaxValue, null, FightCalculator.DamageType.Skill, false, true,
                OtherDamageType.None, 0, null, false);
            Assert.Equal(isWon, driver.IsFinished);
        }
        Assert.Equal(1, driver.Result.Season.Rank);
    }

    [Theory]
    [InlineData(100001)]
    [InlineData(0)] // he watches
    public void APromotionIsOverWithItsRobot(uint uin)
    {
        using var game = new TestGame(("SeasonStage", "2|180000|4|1|0|0|0|1000||0|0|1|0|3||0|0|0|1||1000"));
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.Uin = uin;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        game.Kill(game.Get<TroopsProxy>().Manager.Troops.First(troop => troop is { IsRobot: true, Lineup: 1 }));
        Assert.True(driver.IsFinished);
    }

    [Fact]
    public void TimeUpRanksByPower()
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.Req.Type = CsPworldType.PworldtypeLadder;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        TroopsManager troops = game.Get<TroopsProxy>().Manager;
        game.Get<SeasonStageProxy>().TimeUp();
        Assert.Equal(troops.MyTroop!.Rank + 1, driver.Result.Season.Rank);
        Assert.Equal(troops.Troops.Skip(driver.Result.Season.Rank).Reverse().Select(troop => troop.Id), driver.Result.Season.DefUins);
    }

    [Theory]
    // 12000 ten-thousandths lie just below 1.2.
    [InlineData(12000, 0, 11990)]
    [InlineData(0, 9000, 8990)]
    [InlineData(0, 10000, 10000)]
    public void TheServersFactorScalesTheStage(int fightChange, int openFactor, long power)
    {
        using var game = new TestGame(("SeasonStage", Stage.Replace("|1000|1000,1000|", "|10000||")));
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.FightChg = fightChange;
        response.OpenDiffFactor = openFactor;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        Assert.Equal(power, game.Get<StageProxy>().Power);
    }

    [Fact]
    public void TheLadderOfPowersSkipsStagesThatAreNoStep()
    {
        string rows = string.Join('\n', new[] { 100, 300, 200, 500, 500 }.Select((power, i) =>
            $"{i + 11}|180000|1|1|0|0|0|{power}||0|0|1|0|1||0|0|0|||1000"));
        // The sample stages stand before these and ask for more.
        using var game = new TestGame(("SeasonStage", rows.Replace("|100|", "|1000100|").Replace("|200|", "|1000200|")
            .Replace("|300|", "|1000300|").Replace("|500|", "|1000500|")));
        SeasonStageManager manager = game.Get<SeasonStageProxy>().Manager;
        Assert.Equal(
            [1, 2, 0],
            [manager.OverGradePowerCount(1000400, 11), manager.OverGradePowerCount(1000600, 11), manager.OverGradePowerCount(1000600, 14)]);
        Assert.Equal(
            [1000300, 1000300, 1000500, 0, 0],
            [manager.GetPower(11, 0), manager.GetPower(11, 1), manager.GetPower(11, 5), manager.GetPower(14, 1), manager.GetPower(13, 1)]);
    }

    [Fact]
    public void StrongAndWeakRobotsTakeTurns()
    {
        using var game = new TestGame();
        Assert.Equal([9, 5, 9, 5, 9, 5, 5], game.Get<SeasonStageProxy>().GetRobotsPower(7, 5, 9, null));
    }

    /// <summary>A player who wins too often: at its time the strongest robot is sent against the weakest, though all sleep.</summary>
    [Fact]
    public void AFightIsStagedWhenItsTimeHasCome()
    {
        using var game = new TestGame(("SeasonStage", "2|180000|2|1|0|0|0|60000|700,701;900,901;1000,1001|0|0|1|180000|3||0|0|0|||1000"));
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.ComboType = 1;
        response.Combo = 1;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        TroopData[] robots = [.. game.Get<TroopsProxy>().Manager.Troops.Where(troop => troop.IsRobot).OrderBy(troop => troop.Power)];
        fix3[] places = [.. robots.Select(robot => robot.Position)];
        driver.Play(539);
        Assert.Equal(places, robots.Select(robot => robot.Position));
        driver.Play(250);
        Assert.Equal([true, false, true], robots.Select((robot, i) => robot.Position != places[i]));
        Assert.True(robots[0].Target == robots[2] && robots[2].Target == robots[0]);
    }
}

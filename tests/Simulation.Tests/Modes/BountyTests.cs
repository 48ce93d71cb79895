using CSCommon.Reward;
using CSCommon.Reward.Data;

namespace Ombrel.Simulation.Tests.Modes;

public class BountyTests
{
    private const string Quiet = "1|300000|1002|0|20000||1|300000|5|3005|31|||10|5000,10000|2|1000";

    private static BattleDriver Enter(TestGame game, CsPworldType type = CsPworldType.PworldtypeBounty)
    {
        CsPworldEnterRes response = BattleDriver.Sample("bounty");
        response.Req.Type = type;
        response.Players[0].State = PworldPlayerState.PpsOnline;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        return driver;
    }

    private static TroopData[] Troops(TestGame game) => [.. game.Get<TroopsProxy>().Manager.Troops.OrderBy(troop => troop.Id)];

    private static StageProxy.TroopInfo Info(TestGame game, TroopData troop) => game.Get<StageProxy>().TroopInfos[troop.Id];

    [Fact]
    public void TheFallenLoseHalfOfTheirBeansToWhoeverStandsThere()
    {
        using var game = new TestGame(("RewardDungeon", Quiet), ("Misc", "158|500\n160|5000"));
        BattleDriver driver = Enter(game);
        TroopData[] troops = Troops(game);
        TroopData fallen = troops.First(troop => troop.IsRobot);
        TroopData finder = troops.First(troop => troop.Camp != fallen.Camp);
        StageProxy stage = game.Get<StageProxy>();
        RewardProxy mode = game.Get<RewardProxy>();
        Assert.All(troops, troop => Assert.Equal(5, Info(game, troop).Score));
        Assert.Equal([15, 15], new[] { fallen, finder }.Select(troop => stage.GetScoreInfo(troop.Camp)!.Score));

        int draws = game.Facade.LogicFrame.CallRandomTimes;
        mode.TroopDie(fallen);
        Assert.Equal(6, game.Facade.LogicFrame.CallRandomTimes - draws);
        Assert.Equal((3, 13), (Info(game, fallen).Score, stage.GetScoreInfo(fallen.Camp)!.Score));
        Assert.Equal([1u, 2u], mode.Manager.GoldenBeans.Select(bean => bean.Id));

        // In the air they are nobody's, though a troop stands under them.
        MapData map = game.Get<MapProxy>().Manager.Current;
        fix3 home = finder.Position;
        finder.Position = fallen.Position;
        fallen.Position = new(5, 0, 5);
        driver.Play(1);
        Assert.All(mode.Manager.GoldenBeans, bean => Assert.True(bean is { Owner: null, IsWatingBorn: true }));
        finder.Position = home;
        driver.Play(12);
        Assert.Equal(2, mode.Manager.GoldenBeans.Count);
        Assert.All(mode.Manager.GoldenBeans, bean =>
        {
            Assert.True(bean is { Owner: null, IsWatingBorn: false });
            Assert.Equal(map.Clamp(bean.Position, 3), bean.Position);
        });

        foreach (GoldenBeanData bean in mode.Manager.GoldenBeans.ToArray())
        {
            finder.Position = bean.Position;
            driver.Play(10);
        }
        Assert.Empty(mode.Manager.GoldenBeans);
        Assert.Equal((7, 17), (Info(game, finder).Score, stage.GetScoreInfo(finder.Camp)!.Score));
    }

    [Fact]
    public void ATroopComesBackAsOftenAsTheRowSays()
    {
        using var game = new TestGame(("RewardDungeon", Quiet));
        BattleDriver driver = Enter(game, CsPworldType.PworldtypeBounty5V5);
        uint id = Troops(game).First(troop => troop.IsRobot).Id;
        TroopsManager troops = game.Get<TroopsProxy>().Manager;
        foreach (int seconds in new[] { 5, 10 })
        {
            game.Kill(troops.GetTroopData(id)!);
            driver.Play(seconds * 10 - 1);
            Assert.NotEqual(false, troops.GetTroopData(id)?.IsDead);
            driver.Play(2);
            Assert.False(troops.GetTroopData(id)!.IsDead);
        }
        game.Kill(troops.GetTroopData(id)!);
        driver.Play(150);
        Assert.NotEqual(false, troops.GetTroopData(id)?.IsDead);
        Assert.False(driver.IsFinished);
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 2)]
    public void ACrystalDecidesTheBattle(bool byMyCamp, int rank)
    {
        using var game = new TestGame(("RewardDungeon", Quiet));
        BattleDriver driver = Enter(game, CsPworldType.PworldtypeBounty5V5Match);
        int myCamp = game.Get<TroopsProxy>().Manager.MyTroop!.Camp;
        HeroData hero = Troops(game).First(troop => troop.Camp == myCamp == byMyCamp).Heroes[0];
        var crystal = (MonsterData)game.Get<RoleProxy>().Manager.GetRoleBySerialNumber(3005)!;
        game.Get<RewardProxy>().MonsterDie(crystal, hero);
        Assert.True(driver.IsFinished);
        Assert.Equal(new CsPworldLeaveCentralMatch { Rank = rank }, driver.Result.CentralMatch);
    }

    [Fact]
    public void TheBattleEndsWithTheLastOfOnesOwnCamp()
    {
        using var game = new TestGame(("RewardDungeon", Quiet.Replace("|2|1000", "|0|1000")));
        BattleDriver driver = Enter(game, CsPworldType.PworldtypeTournamentBountyMatch);
        TroopData[] troops = Troops(game);
        int myCamp = game.Get<TroopsProxy>().Manager.MyTroop!.Camp;
        game.Get<RewardProxy>().KillTroop(troops.First(troop => troop.Camp != myCamp), troops.First(troop => troop.Camp == myCamp));
        game.Kill(troops.First(troop => troop.Camp != myCamp));
        foreach (TroopData troop in troops.Where(troop => troop.Camp == myCamp))
        {
            Assert.False(driver.IsFinished);
            game.Kill(troop);
        }
        Assert.Equal(new CsPworldCentralizeLeaveReq { Rank = 2 }, driver.Result.Central);
    }
}

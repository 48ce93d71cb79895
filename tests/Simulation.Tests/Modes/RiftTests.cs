using CSCommon.MysteryLand;
using CSCommon.Prop;
using CSCommon.Prop.Data;

namespace Ombrel.Simulation.Tests.Modes;

public class RiftTests
{
    private const int Coin = 1;
    private const int Sword = 2;

    /// <summary>Every second to fifth troop sleeps; nothing else is there.</summary>
    private const string Stage = "7|300000|1|1|0|0|5000,1500;1000,1000||1000||1|{0}|1000";

    private static TestGame Game(int robots = 1, string rules = "7|2|0,3|10,1|1,5") => new(
        ("MysteryLand", Stage.Replace("{0}", robots.ToString())),
        ("MysteryLandStyle", "1|1003|0|0|0|0|0|0|0,0||||"),
        ("MysteryLandFeature", "1|0|||||0|0|0|0|0|0|0|0|0|"),
        ("MysteryLandDropConfig", rules),
        ("DropProp", $"{Coin}|coin|2|1|0|0|0|1|0||0||0|0|0,0|0|0|0|0||0|0|0\n{Sword}|sword|3|1|0|0|0|2|0||0||0|0|0,0|0|0|0|0||0|0|0"));

    private static CsPworldEnterRes Response(params (int Id, int Count)[] items)
    {
        CsPworldEnterRes response = BattleDriver.Sample("rift");
        response.Req.DefId = 7;
        response.Players[0].State = PworldPlayerState.PpsOnline;
        response.ChallengeRifts = new() { Factor = 10000 };
        response.ChallengeRifts.Items.AddRange(items.Select(item => new CsChallengeRiftsItem { DefId = item.Id, Num = item.Count }));
        return response;
    }

    private const int Wolf = 3001;
    private const int Shaman = 3003;
    private const int Boss = 3004;

    private static MonsterData Monster(TestGame game, int id, fix3 position = default) =>
        game.Get<RoleProxy>().AddMonster(id, 1000, 0, true, position, 0, null)!;

    /// <summary>Of fifteen draws eleven go to one of ten common monsters, four to the first boss.</summary>
    [Fact]
    public void EveryPieceOfLootWaitsForAKill()
    {
        using TestGame game = Game();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(Response((Coin, 1500), (Sword, 5), (99, 1)));
        MysteryLandProxy mode = game.Get<MysteryLandProxy>();
        int Next(int monster)
        {
            SortedDictionary<int, int>? loot = mode.GetDropInfo(Monster(game, monster));
            Assert.True(loot == null || loot.Keys.Single() == Coin);
            return loot?[Coin] ?? 0;
        }

        int[] common = [.. Enumerable.Range(0, 11).Select(_ => Next(Wolf))];
        Assert.All(common[..10], count => Assert.InRange(count, 80, 140));
        Assert.Equal(0, common[10]);
        Assert.Equal([1500 - common.Sum(), 0], [Next(Boss), Next(Boss)]);
        Assert.Equal(0, Next(Shaman));
    }

    [Fact]
    public void TheFourthOfTenToFallIsSeventh()
    {
        using TestGame game = Game(robots: 9);
        var driver = new BattleDriver(game.Facade);
        driver.Enter(Response());
        List<TroopData> troops = game.Get<TroopsProxy>().Manager.Troops;
        Assert.Equal(10, troops.Count);
        foreach (TroopData robot in troops.Where(troop => troop.IsRobot).Take(3).ToArray())
            game.Kill(robot);
        Assert.False(driver.IsFinished);
        game.Kill(game.Get<TroopsProxy>().Manager.MyTroop!);
        Assert.Equal(new CsPworldLeaveChallengeRifts { Rank = 7 }, driver.Result.ChallengeRifts);
    }

    [Fact]
    public void WhoLeavesByTheExitKeepsHisBag()
    {
        using TestGame game = Game();
        var scripts = new HeardScripts();
        HostLuaBridge.Functions = scripts;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(Response());
        MysteryLandProxy mode = game.Get<MysteryLandProxy>();
        TroopData mine = game.Get<TroopsProxy>().Manager.MyTroop!;
        PropManager props = game.Get<PropProxy>().Manager;
        PropData coins = props.AddProp(1000, mine.Position, props.GetDropData(Coin))!;
        (coins.Owner, coins.Count) = (mine, 30);
        props.AddToBag(coins);

        // Nobody leaves before the boss has fallen.
        mode.ConfirmExitDungeon(mine);
        MonsterData boss = Monster(game, Boss, mine.Position + new fix3(mine.PickUpRadius, 3, 0));
        mode.MonsterDie(Monster(game, Shaman), null);
        mode.MonsterDie(boss, null);
        driver.Play(1);
        Assert.Contains("ShowExitDungeonTips", scripts.Heard);
        mine.Position = boss.Position - new fix3(mine.PickUpRadius + 1, 0, 0);
        driver.Play(1);
        Assert.Contains("HideExitDungeonTips", scripts.Heard);
        Assert.False(driver.IsFinished);

        mode.ConfirmExitDungeon(mine);
        Assert.Equal(
            new CsPworldLeaveChallengeRifts { Rank = 2, Items = { new CsChallengeRiftsItem { DefId = Coin, Num = 30 } } },
            driver.Result.ChallengeRifts);
        Assert.Null(props.GetBag(mine));
    }

    [Theory]
    [InlineData(15000, 1500)]
    [InlineData(12000, 1199)]
    [InlineData(5, 0)]
    public void TheDifficultyCountsInThousandths(int fightChange, long power)
    {
        using TestGame game = Game();
        CsPworldEnterRes response = Response();
        response.FightChg = fightChange;
        new BattleDriver(game.Facade).Enter(response);
        Assert.Equal(power, game.Get<StageProxy>().Power);
    }

    [Fact]
    public void PilesHaveTheirSizes()
    {
        using TestGame game = Game();
        new BattleDriver(game.Facade).Enter(Response());
        MysteryLandProxy mode = game.Get<MysteryLandProxy>();
        Assert.Equal([1.5f, 1f, 1f], new[] { 5, 1, 3 }.Select(count => (float)mode.GetLootsScale(DropData.LootsEnum.Currency, count)));
        Assert.Equal(1, mode.GetLootsScale(DropData.LootsEnum.BattleCurrency, 5));
    }
}

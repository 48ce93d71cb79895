using CSCommon.EquipmentDungeon;
using CSCommon.EquipmentDungeon.Data;
using CSCommon.Prop;
using CSCommon.Prop.Data;

namespace Ombrel.Simulation.Tests.Modes;

public class EquipmentDungeonTests
{
    /// <summary>A group of three harmless monsters far from everybody.</summary>
    private const string Harmless = "90|4|0|50000,62000||0|0|0|20000|0|3001000,0,0,0;3001000,0,1000,0;3001000,0,0,1000||0|0||0|0|||0|3000|5000|3000|3000|1000|0";

    private static string Row(string pass, string stars = "9000|1000,60000|4000,1000", string time = "180000", string camera = "0,0|0,0", string guide = "") =>
        $"7|1003|{time}|1000|{guide}|8|{camera}|5|0|0|0|0|0|0,0|{pass}|90||{stars}|||0||2";

    private static BattleDriver Enter(TestGame game)
    {
        CsPworldEnterRes response = BattleDriver.Sample("equipment");
        response.Req.DefId = 7;
        response.Players[0].State = PworldPlayerState.PpsOnline;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        return driver;
    }

    private static TestGame Game(string row) => new(("EquipmentDungeon", row), ("MonsterGroup", Harmless));

    private static void KillMonsters(TestGame game, int count, RoleData? killer)
    {
        foreach (RoleData monster in game.Get<WildMonsterProxy>().Manager.Groups[0].GetAllRoles().Take(count).ToArray())
        {
            game.Get<CSCommon.Fight.FightProxy>().Calculator.TakeDamage(
                monster, fix.MaxValue, killer, CSCommon.Fight.FightCalculator.DamageType.Skill, false, true,
                CSCommon.Fight.OtherDamageType.None, 0, null, false);
        }
    }

    /// <summary>Whomever the player watches.</summary>
    [Theory]
    [InlineData(500, 3)]
    [InlineData(610, 2)]
    public void ThreeMonstersInTime(int frames, int stars)
    {
        using TestGame game = Game(Row("1000,3001000,3000"));
        BattleDriver driver = Enter(game);
        HeroData hero = game.Get<TroopsProxy>().Manager.MyTroop!.Heroes[0];
        game.Get<RoleProxy>().summonedHeroManager.Summon(new(hero.Position, hero, 1001) { LifeTime = 600 });
        driver.Play(frames);
        game.Get<TroopsProxy>().SetObservedTroop(hero.Group is TroopData { ChildTroopData: [var summoned] } ? summoned : null);
        KillMonsters(game, 2, hero);
        Assert.False(driver.IsFinished);
        KillMonsters(game, 1, hero);
        Assert.Equal(stars, driver.Result.Equipment.Star);
    }

    [Fact]
    public void WithoutItsTroopTheDungeonIsLost()
    {
        using TestGame game = Game(Row("1000,3001000,3000"));
        BattleDriver driver = Enter(game);
        driver.Play(5);
        game.Kill(game.Get<TroopsProxy>().Manager.MyTroop!);
        Assert.True(driver.IsFinished);
        Assert.Equal(0, driver.Result.Equipment.Star);
    }

    /// <summary>Nobody has killed them; of several the first one is asked about.</summary>
    [Theory]
    [InlineData("4000,3001000", 1, true, 0)]
    [InlineData("5000,3001000,3000,2000", 1, false, 0)]
    [InlineData("5000,3001000,3000,2000", 2, true, 3)]
    [InlineData("5000,3001000,4000,2000", 2, true, 0)]
    [InlineData("6000,4000", 2, false, 0)]
    [InlineData("6000,4000", 3, true, 3)]
    [InlineData("6000,5000", 3, false, 0)]
    [InlineData("1000,3001000,3000", 3, false, 0)]
    public void DeathsDecide(string pass, int deaths, bool ends, int stars)
    {
        using TestGame game = Game(Row(pass));
        BattleDriver driver = Enter(game);
        driver.Play(1);
        KillMonsters(game, deaths, null);
        Assert.Equal(ends, driver.IsFinished);
        Assert.Equal(stars, driver.Result.Equipment?.Star ?? 0);
    }

    [Theory]
    [InlineData("1000,0", false, true)]
    [InlineData("6000,179000", false, true)]
    [InlineData("3000,10000;4000,2000", false, true)]
    [InlineData("3000,11000", false, false)]
    [InlineData("2000,3001000,1000", true, false)]
    [InlineData("7000,3001000,500", false, true)]
    [InlineData("8000,3001000,4000", false, false)]
    // A country decides alone.
    [InlineData("10000,0,0;4000,99000", false, false)]
    [InlineData("11000,100000,1000;4000,99000", false, true)]
    [InlineData("12000,1000,2000", true, false)]
    [InlineData("13000,1000,10000", true, false)]
    [InlineData("13000,1000,11000", false, false)]
    public void AStarIsLit(string condition, bool needsKill, bool isLit)
    {
        using TestGame game = Game(Row("1000,3001000,3000", condition + "|9000|9000", guide: "3001"));
        var scripts = new HeardScripts();
        HostLuaBridge.Functions = scripts;
        BattleDriver driver = Enter(game);
        driver.Play(2);
        string call = "EquipmentDungeonUpdateStar 0 True";
        Assert.Equal(isLit, scripts.Heard.Contains(call));
        KillMonsters(game, 1, null);
        driver.Play(1);
        Assert.Equal(isLit || needsKill, scripts.Heard.Contains(call));
    }

    [Fact]
    public void AStarGoesOutWithTheMonstersThatShallLive()
    {
        using TestGame game = Game(Row("1000,3001000,9000", "8000,3001000,3000|9000|9000"));
        var scripts = new HeardScripts();
        HostLuaBridge.Functions = scripts;
        BattleDriver driver = Enter(game);
        driver.Play(2);
        KillMonsters(game, 1, null);
        driver.Play(1);
        Assert.Equal(
            ["EquipmentDungeonUpdateStar 0 True", "EquipmentDungeonUpdateStar 0 False"],
            scripts.Heard.Where(call => call.StartsWith("EquipmentDungeonUpdateStar 0")));
    }

    [Fact]
    public void OnlyWhatThePlayerFindsCounts()
    {
        using TestGame game = Game(Row("2000,101000,2000"));
        BattleDriver driver = Enter(game);
        EquipmentDungeonProxy mode = game.Get<EquipmentDungeonProxy>();
        PropManager props = game.Get<PropProxy>().Manager;
        GroupData monsters = game.Get<WildMonsterProxy>().Manager.Groups[0];
        TroopData mine = game.Get<TroopsProxy>().Manager.MyTroop!;
        foreach ((GroupData finder, int prop) in new[] { (mine, 101), (mine, 102), (monsters, 101), (mine, 101) })
        {
            Assert.False(driver.IsFinished);
            mode.PickUpProp(finder, props.GetDropData(prop)!);
        }
        Assert.Equal(3, driver.Result.Equipment.Star);
    }

    /// <summary>An area of 20 x 10. Four seconds outside are one too many, and the first frame doesn't count.</summary>
    [Fact]
    public void TheStartIsHeld()
    {
        using TestGame game = Game(Row("3000,30000,20000,10000,3000"));
        var scripts = new HeardScripts();
        HostLuaBridge.Functions = scripts;
        BattleDriver driver = Enter(game);
        TroopData troop = game.Get<TroopsProxy>().Manager.MyTroop!;
        fix3 start = troop.Position;
        foreach ((fix3 offset, bool isInside) in new[] { (new fix3(10, 9, 0), true), (new(10, 0, 1), false), (new(0, 0, 5), true), (new(0, 0, 6), false) })
        {
            scripts.Heard.Clear();
            troop.Position = start + offset;
            driver.Play(1);
            Assert.Equal(!isInside, scripts.Heard.Contains("EquipmentDungeonGoOutSafeRange"));
        }
        driver.Play(29);
        Assert.False(driver.IsFinished);
        driver.Play(1);
        Assert.True(driver.IsFinished);
        Assert.Equal(0, driver.Result.Equipment.Star);
    }

    [Fact]
    public void AnEndlessStayPasses()
    {
        using TestGame game = Game(Row("3000,30000,20000,10000,3000"));
        BattleDriver driver = Enter(game);
        Assert.InRange(driver.Play(400), 299, 302);
        Assert.Equal(3, driver.Result.Equipment.Star);
    }

    [Fact]
    public void CellsThatCantBeReadAreNamed()
    {
        using TestGame game = Game(Row("1000,3001000;;9000"));
        Assert.Equal([(2, 1002, 1, 77), (1, 1001, 2, 0)], EquipmentDungeonData.ParseBuffInfo(["2,1002,1,77", "3,1003", "1,1001,2,5,6"])!.Select(Numbers));
        Assert.Equal([(9, 1001, 3, 0)], EquipmentDungeonData.ParseMonsterBuffInfo(["1001,3", "1001"])!.Select(Numbers));
        Assert.Null(game.Get<EquipmentDungeonProxy>().Manager.GetDungeonConfig(7));
        Assert.Equal(
            ["ParseBuffInfo", "ParseMonsterBuffInfo", "ParsePassConditionInfo", "EquipmentDungeon"],
            game.Complaints.Select(complaint => complaint["Error ".Length..].Split(':')[0]));

        static (int, int, int, int) Numbers(SkillData.BuffInfo buff) => ((int)buff.Target, buff.BuffId, buff.Level, buff.RoleSerialNumber);
    }

    [Fact]
    public void MonstersAreOfTheRowsCountry()
    {
        using TestGame game = Game(Row("1000,3001000,3000"));
        Enter(game);
        Assert.All(game.Get<WildMonsterProxy>().Manager.Groups[0].GetAllRoles(), monster => Assert.Equal(RoleData.CountryEnum.Shu, monster.Country));
    }
}

using CSCommon.Crusade;

namespace Ombrel.Simulation.Tests.Modes;

public class MonsterHuntTests
{
    [Fact]
    public void ASoldiersDeedsAreHisHeros()
    {
        using var game = new TestGame();
        var scripts = new HeardScripts();
        HostLuaBridge.Functions = scripts;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("dummies"));
        CrusadeProxy mode = game.Get<CrusadeProxy>();
        TroopData troop = game.Get<TroopsProxy>().Manager.MyTroop!;
        SoldierData soldier = troop.Soldiers[0];
        RoleData hero = soldier.Leader!;
        RoleData dummy = game.Get<RoleProxy>().Manager.GetRoleBySerialNumber(3005)!;
        mode.TakeDamage(soldier, dummy, 120);
        mode.TakeDamage(hero, dummy, 30);
        mode.TakeDamage(dummy, hero, 1000);
        mode.TakeHurt(dummy, soldier, 7);
        mode.TakeHeal(soldier, hero, 5);
        mode.TakeHeal(hero, soldier, 4);
        mode.TakeHeal(dummy, dummy, 1000);
        Assert.Equal(["UpdateDamage 120", "UpdateDamage 150"], scripts.Heard.Where(call => call.StartsWith("UpdateDamage")));

        mode.TimeUp();
        CsPworldLeaveDPSDummy result = driver.Result.DpsDummy;
        Assert.Equal(150, result.HurtVal);
        Assert.Equal(troop.Heroes.Select(each => each.SerialNumber), result.HurtData.Select(record => record.HeroId));
        CsArenaRecordHeros record = result.HurtData.Single(record => record.HeroId == hero.SerialNumber);
        Assert.Equal((150, 7, 9), (record.Damage, record.DamageTaken, record.HpRecovery));
    }

    [Fact]
    public void TroopsAndDummiesHaveTheBuffsOfTheirField()
    {
        using var game = new TestGame(("PworldDPSDummyDef", "1|30000|1001|1000|1|10|35|3,1001,1|1002,1"));
        new BattleDriver(game.Facade).Enter(BattleDriver.Sample("dummies"));
        BuffManager buffs = game.Get<BuffProxy>().Manager;
        TroopData troop = game.Get<TroopsProxy>().Manager.MyTroop!;
        RoleData dummy = game.Get<RoleProxy>().Manager.GetRoleBySerialNumber(3005)!;
        bool Has(RoleData unit, int buff) => buffs.GetBuff(unit.Id)?.Any(own => own.Id == buff) == true;
        Assert.Equal([true, false, true], [Has(troop.Soldiers[0], 1001), Has(troop.Heroes[0], 1001), Has(dummy, 1002)]);
    }

    [Fact]
    public void EverybodyStaysInThePictureOfTheBoss()
    {
        using var game = new TestGame(("CSBossDef", "7|180000|1003|1000|1|10||8|50000,40000|20000,10000"));
        CsPworldEnterRes response = BattleDriver.Sample("activity-boss");
        response.Req.DefId = 7;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        List<TroopData> troops = game.Get<TroopsProxy>().Manager.Troops;
        Assert.Equal(2, troops.Count);
        Assert.All(troops, troop =>
        {
            troop.Position = new(38, 5, 47);
            Assert.Equal(new(40 + troop.Radius, 5, 45 - troop.Radius), troop.Position);
        });
        game.Kill(game.Get<TroopsProxy>().Manager.MyTroop!);
        TroopData last = game.Get<TroopsProxy>().Manager.ObservedTroop!;
        Assert.False(last.IsDead);
        game.Kill(last);
        Assert.Equal(new CsPworldLeaveGlobalBoss { ActId = 9 }, driver.Result.GlobalBoss);
    }

    [Fact]
    public void WhoFallsIsNotMadeToWatchOtherPlayers()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("city-siege"));
        TroopsManager troops = game.Get<TroopsProxy>().Manager;
        game.Kill(troops.MyTroop!);
        Assert.False(driver.IsFinished);
        Assert.Same(troops.MyTroop, troops.ObservedTroop);
    }

    /// <summary>A hero that the fallen had summoned must not keep the battle open.</summary>
    [Theory]
    [InlineData("dummies")]
    [InlineData("server-boss")]
    [InlineData("season")]
    public void TheLastTroopsDeathEndsTheBattle(string sample)
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample(sample);
        response.Req.TeammateCnt = sample == "season" ? 2 : 0;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        TroopsManager troops = game.Get<TroopsProxy>().Manager;
        TroopData mine = troops.MyTroop!;
        game.Get<RoleProxy>().summonedHeroManager.Summon(new(mine.Position, mine.Heroes[0], 1001) { LifeTime = 600 });
        driver.Play(2);
        Assert.Single(mine.ChildTroopData);
        troops.Troops.Where(troop => troop.Camp == mine.Camp && troop.FightsOn).ToList().ForEach(game.Kill);
        Assert.True(driver.IsFinished);
    }

    /// <summary>Yet one takes a place among the armies.</summary>
    [Fact]
    public void SummonedHeroesCountInTheRanking()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("season"));
        TroopsManager troops = game.Get<TroopsProxy>().Manager;
        int rank = troops.UpdateMyRank();
        TroopData strongest = troops.Troops[0];
        game.Get<RoleProxy>().summonedHeroManager.Summon(new(strongest.Position, strongest.Heroes[0], 1001) { LifeTime = 600, InheritSummonerAttributes = true });
        driver.Play(2);
        strongest.ChildTroopData[0].MainLeader!.SetTotalPower(1000000);
        strongest.ChildTroopData[0].UpdatePower();
        Assert.Equal(rank + 1, troops.UpdateMyRank());
        Assert.Same(strongest.ChildTroopData[0], troops.Troops[0]);
    }
}

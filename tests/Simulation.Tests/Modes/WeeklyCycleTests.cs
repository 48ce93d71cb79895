using CSCommon.WeeklyCycle;

namespace Ombrel.Simulation.Tests.Modes;

public class WeeklyCycleTests
{
    [Fact]
    public void EveryLineupFightsAndReportsItsDamage()
    {
        using var game = new TestGame(("PworldWeekLoopDef", "7|90000|1002|8000|1|10,20|"));
        var scripts = new HeardScripts();
        HostLuaBridge.Functions = scripts;
        CsPworldEnterRes response = BattleDriver.Sample("weekly-cycle");
        response.Req.DefId = 7;
        response.Players[0].Info.Formation.Add(response.Players[0].Info.Formation[0].Clone());
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);

        List<TroopData> troops = game.Get<TroopsProxy>().Manager.Troops;
        Assert.Equal([10, 20, 10], troops.Select(troop => troop.Soldiers.Count / troop.Heroes.Count));
        Assert.Equal([false, true, true], troops.Select(troop => troop.IsAutomatic));
        Assert.All(troops, troop => Assert.True(troop.Camp == Config.BlueCamp && troop.IsMine == (troop == troops[0])));
        StageProxy stage = game.Get<StageProxy>();
        Assert.Equal([stage.SpawnPointAt(1), stage.SpawnPointAt(2)], troops.Skip(1).Select(troop => troop.Position));

        WeeklyCycleProxy mode = game.Get<WeeklyCycleProxy>();
        SoldierData soldier = troops[1].Soldiers[0];
        mode.TakeDamage(soldier, troops[0].Heroes[0], 150);
        mode.TakeDamage(null, troops[0].Heroes[0], 1000);
        Assert.Equal("UpdateDamage 150", scripts.Heard.Last(call => call.StartsWith("UpdateDamage")));

        troops.ToList().ForEach(game.Kill);
        Assert.True(driver.IsFinished);
        CsPworldLeaveWeekLoop result = driver.Result.WeekLoop;
        Assert.Equal(150, result.Damage);
        Assert.Equal([(21, 0L), (22, 150L), (23, 0L)], result.DamgeReport.Select(report => ((int)report.Type, report.MaxDamge)));
        Assert.Equal(150, result.DamgeReport[1].Report.Single(hero => hero.HeroId == soldier.Leader!.SerialNumber).Damage);
    }

    [Fact]
    public void MonstersAreFoughtUntilTheTimeIsUp()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("weekly-cycle"));
        driver.Play(1000);
        CsPworldLeaveWeekLoop result = driver.Result.WeekLoop;
        Assert.True(result.Damage > 0);
        Assert.Equal(result.Damage, result.DamgeReport.Sum(report => report.MaxDamge));
    }
}

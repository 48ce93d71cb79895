using CSCommon.ClanBoss;
using CSCommon.ClanWarRound2;

namespace Ombrel.Simulation.Tests.Stage;

/// <summary>Battles in which several members of a clan play.</summary>
public class ClanBattleTests
{
    /// <summary>None of the battles is over by then.</summary>
    private const int Frames = 550;

    /// <summary>What a client counts for its own player must not reach the battle, also when a troop is out for good.</summary>
    [Theory]
    [InlineData("clan-war-1", 100002)]
    [InlineData("clan-war-2", 100002)]
    [InlineData("clan-boss")]
    [InlineData("clan-guardian")]
    [InlineData("city-siege")]
    [InlineData("mid-road")]
    public void EveryMemberSeesTheSameBattle(string sample, uint fallen = 0)
    {
        // The ground shrinks to nothing after half a minute, or as soon as the first troop is out.
        using var game = new TestGame(("SafeArea", "2|0|0|60000,60000|0\n2|30000|0|1000,1000|0"));
        CsPworldEnterRes response = BattleDriver.Sample(sample);
        BattleTrace first = PlayAs(response.Players[0]);
        foreach (CsPworldPlayer player in response.Players)
            Assert.Null(first.DifferenceTo(PlayAs(player)));

        BattleTrace PlayAs(CsPworldPlayer player)
        {
            response.Uin = player.Uin;
            var trace = new BattleTrace { WithoutModes = true };
            game.Facade.LogicFrame.ResetVerification(response);
            for (int i = 0; i < Frames; i++)
            {
                game.Facade.Pause = false;
                if (i % 100 == 99 && game.Get<TroopsProxy>().Manager.GetTroopData(fallen) is { } troop)
                    game.Kill(troop);
                game.Facade.LogicFrame.VerifyOneStep(new CsFrame { Index = i });
                trace.Take(game.Facade);
            }
            return trace;
        }
    }

    [Fact]
    public void AClanThatIsOutRanksBehindAllWhoStillFight()
    {
        using var game = new TestGame();
        CsPworldEnterRes response = BattleDriver.Sample("clan-war-1");
        foreach (CsPworldPlayer player in response.Players)
            player.Info.ReviveTimes = 100;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        int own = game.Get<TroopsProxy>().Manager.MyTroop!.Camp;
        game.Get<TroopsProxy>().Manager.Troops.FindAll(troop => troop.Camp == own).ForEach(game.Kill);
        Assert.Equal(3, driver.Result.City.Rank);
    }

    /// <summary>Each hit is worth one award at most; what is over counts towards the next.</summary>
    [Fact]
    public void WearingACrystalDownIsWorthPoints()
    {
        using var game = new TestGame(("Misc", "184|250,50000,20000,10000"));
        new BattleDriver(game.Facade).Enter(BattleDriver.Sample("clan-war-2"));
        RoleData hero = game.Get<TroopsProxy>().Manager.MyTroop!.Heroes[0];
        RoleData crystal = game.Get<RoleProxy>().Manager.GetRoleBySerialNumber(3005)!;
        crystal.MaxHp = 400;
        StageProxy.TroopInfo info = game.Get<StageProxy>().TroopInfos[hero.Group!.Id];
        List<(int Score, int Damage)> seen = [];
        foreach (int damage in new[] { 99, 1, 250, 10, 10 })
        {
            game.Get<ClanWarRound2Proxy>().TakeDamage(hero, crystal, damage);
            seen.Add((info.Score, info.Damage));
        }
        game.Get<ClanWarRound2Proxy>().TakeDamage(hero, hero, 1000);
        game.Get<ClanWarRound2Proxy>().TakeDamage(null, crystal, 1000);
        Assert.Equal([(0, 99), (50, 0), (100, 150), (150, 60), (150, 70)], seen);
        Assert.Equal((150, 70), (info.Score, info.Damage));
    }

    /// <summary>The steps stand at 1000 and 2000 damage. A hit passes one of them, and the monsters gain what the next one says. Robots' hits don't count.</summary>
    [Theory]
    [InlineData("999", 0, 0)]
    [InlineData("1000", 1, 1)]
    [InlineData("2500", 1, 1)]
    [InlineData("2500 1", 2, 1)]
    [InlineData("2500 1 1", 2, 1)]
    public void DamageToTheClansBossRaisesTheRankAndTheMonsters(string hits, int rank, int buffs)
    {
        using var game = new TestGame(("DamageCntReward", "1|1000|1|1008,1\n1|2000|2|1003,1"));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("clan-boss"));
        ClanBossProxy mode = game.Get<ClanBossProxy>();
        RoleData boss = game.Get<RoleProxy>().Manager.GetRoleBySerialNumber(3007)!;
        TroopData mine = game.Get<TroopsProxy>().Manager.MyTroop!;
        TroopData other = game.Get<TroopsProxy>().Manager.Troops.Find(troop => troop != mine)!;
        foreach (string hit in hits.Split(' '))
            mode.TakeDamage(mine.Heroes[0], boss, int.Parse(hit));
        mode.TakeDamage(other.Heroes[0], boss, 1000);
        Assert.Equal(buffs, game.Get<BuffProxy>().Manager.GetBuff(boss.Id)?.Count ?? 0);
        mode.TimeUp();
        Assert.Equal(rank, driver.Result.Legion.RankScoreVal);
    }

    [Fact]
    public void WhatSummonsDoToTheClansBossRaisesNothing()
    {
        using var game = new TestGame(("DamageCntReward", "1|1000|1|1008,1\n1|2000|2|1003,1"));
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("clan-boss"));
        RoleData boss = game.Get<RoleProxy>().Manager.GetRoleBySerialNumber(3007)!;
        TroopData mine = game.Get<TroopsProxy>().Manager.MyTroop!;
        game.Get<RoleProxy>().summonedHeroManager.Summon(new(mine.Position, mine.Heroes[0], 1001) { LifeTime = 600 });
        driver.Play(2);
        game.Get<ClanBossProxy>().TakeDamage(mine.ChildTroopData[0].MainLeader, boss, 1000);
        Assert.Null(game.Get<BuffProxy>().Manager.GetBuff(boss.Id));
    }

    /// <summary>The waits are 5 and 10 seconds, and begin anew.</summary>
    [Fact]
    public void DefendersOfACityComeBackEveryTime()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        driver.Enter(BattleDriver.Sample("clan-guardian"));
        TroopsManager troops = game.Get<TroopsProxy>().Manager;
        List<int> waits = [];
        for (int death = 0; death < 3; death++)
        {
            game.Kill(troops.MyTroop!);
            int frames = 0;
            while (troops.MyTroop!.IsDead && frames < 200)
                frames += driver.Play(1);
            waits.Add(frames);
        }
        Assert.Equal([50, 100, 50], waits);
    }
}

using CSCommon.TowerDefenceAI;
using static Ombrel.Simulation.Tests.Modes.TowerDefenceField;

namespace Ombrel.Simulation.Tests.Modes;

public class TowerDefenceAITests
{
    /// <summary>A hero whose attack reaches 1.5 and who guards 5 around himself.</summary>
    [Fact]
    public void AHeroGoesForWhoIsNearAndStopsWhereHisAttackReaches()
    {
        using var field = new TowerDefenceField(Wave(1, 9000, "91"));
        var hero = (HeroData)field.Game.Get<TroopsProxy>().Manager.MyTroop!.MainLeader!;
        hero.GuardRange = 5;
        hero.Position = new(40, 0, 50);
        WildMonsterProxy monsters = field.Game.Get<WildMonsterProxy>();
        RoleData enemy = monsters.AddMonsterGroup(monsters.Manager.GetMonsterGroupConfig(91)![0], new(44, 0, 50), 0, 0)!.MainLeader!;
        var ai = new HeroAI();
        ai.Init(field.Mode, hero);
        bool Moves(double distance)
        {
            hero.Position = new(40, 0, 50);
            enemy.Position = enemy.Group!.Position = new(40 + (fix)distance, 0, 50);
            ai.Update(0.1f);
            return !hero.IsStatic;
        }
        Assert.True(Moves(4));
        Assert.True(Moves(5));
        Assert.False(Moves(7));
        Assert.True(Moves(3));
        Assert.False(Moves(1));

        ai.WaitForSeconds(1);
        Assert.False(Moves(3));
        // Who defends a way stays there, and time stands still for it.
        hero.TDDefendPointIdx = 0;
        Assert.DoesNotContain(Enumerable.Range(0, 20), _ => Moves(3));
        hero.TDDefendPointIdx = -1;
        // Nine frames of the second remain.
        Assert.Equal(2, Enumerable.Range(0, 10).Count(_ => Moves(3)));
    }

    /// <summary>The sample buffs that confuse and taunt, and a dash, after which the troop turns on its attacker.</summary>
    [Theory]
    [InlineData(1011)]
    [InlineData(1014)]
    [InlineData(0)]
    public void SoldiersFollowAHeroWhoHasComeToHisSenses(int buff)
    {
        using var field = new TowerDefenceField(Wave(1, 9000, "91"));
        TroopsProxy troops = field.Game.Get<TroopsProxy>();
        TroopData troop = troops.Manager.MyTroop!;
        var hero = (HeroData)troop.MainLeader!;
        troops.AddSoldierForTowerDefence(troop, hero, 1);
        if (buff != 0)
        {
            Assert.NotNull(field.Game.Get<BuffProxy>().AddBuff(field.City.MainLeader!, hero, buff, 1));
        }
        else
        {
            troop.Target = field.City;
            troops.EnterFightState(troop);
        }
        field.Play(5);
        Assert.Equal(buff != 0, troop.IsAttacking);
        field.Play(35);
        SoldierData soldier = troop.Soldiers[^1];
        fix3 away = soldier.Position + (soldier.Position - field.City.Position).normalized * 10;
        hero.Position = away;
        field.Play(5);
        Assert.True((soldier.Position - away).length < 9);
    }

    [Theory]
    [InlineData(12, true)]
    [InlineData(8.5, true)]
    [InlineData(4, false)]
    [InlineData(1, false)]
    public void ASummonedSoldierStaysWithItsHero(double distance, bool follows)
    {
        using var field = new TowerDefenceField(Wave(1, 9000, "91"));
        TroopsProxy troops = field.Game.Get<TroopsProxy>();
        TroopData troop = troops.Manager.MyTroop!;
        var hero = (HeroData)troop.MainLeader!;
        hero.Position = new(40, 0, 50);
        troops.AddSoldierForTowerDefence(troop, hero, 1);
        SoldierData soldier = troop.Soldiers[^1];
        soldier.Position = new(40 + (fix)distance, 0, 50);
        field.Game.Get<TowerDefenceAIProxy>().EnterFrame(0.1f, new());
        Assert.Equal(follows, !soldier.IsStatic);
    }

    /// <summary>The night ends in the middle of its stroke.</summary>
    [Fact]
    public void TheSoldierWhoWonTheNightFollowsItsHeroByDay()
    {
        using var field = new TowerDefenceField(Wave(1, 0, "91"), rounds: "90|1|90|90|0|0|\n90|2|90|90|0|0|");
        TroopsProxy troops = field.Game.Get<TroopsProxy>();
        TroopData troop = troops.Manager.MyTroop!;
        var hero = (HeroData)troop.MainLeader!;
        hero.Position = new(13, 0, 52);
        troops.AddSoldierForTowerDefence(troop, hero, 1);
        SoldierData soldier = troop.Soldiers[^1];
        soldier.Position = new(11, 0, 50);
        field.Play(40);
        Assert.Contains("SetTDResultState 1", field.Scripts.Heard);
        // At dawn the hero goes back to where it began.
        field.Play(15);
        Assert.False(soldier.IsStatic);
    }

    /// <summary>The own main hero waits for the player.</summary>
    [Fact]
    public void HeroesWhoActAloneDoSoInEveryBattle()
    {
        const string ActsAlone = "|h|1|500|1000,1000|500|1|1000|100|1|0|0|0|0|0|0|1|0|0|";
        using var game = new TestGame(("HeroItemDef", $"1002{ActsAlone}\n1003{ActsAlone}"));
        new BattleDriver(game.Facade).Enter(BattleDriver.Sample("season"));
        TowerDefenceAIProxy ai = game.Get<TowerDefenceAIProxy>();
        TroopData mine = game.Get<TroopsProxy>().Manager.MyTroop!;
        List<HeroData> heroes = [.. game.Get<TroopsProxy>().Manager.Troops.SelectMany(troop => troop.Heroes)];
        Assert.Equal(1002, mine.MainLeader!.SerialNumber);
        Assert.Contains(mine.Heroes, hero => hero.SerialNumber == 1003);
        Assert.All(heroes, hero => Assert.Equal(hero == mine.MainLeader || hero.SerialNumber is not (1002 or 1003), ai.ShouldSkipRole(hero)));
    }

    /// <summary>Nobody else leads a summoned hero, in whatever battle it is.</summary>
    [Fact]
    public void ASummonedHeroGoesForEnemiesInEveryBattle()
    {
        using var game = new TestGame(("MonsterGroup", "90|4|0|50000,50000||0|0|0|20000|0|3001000,0,0,0||0|0||0|0|||0|3000|500|500|500|1000|0"));
        CsPworldEnterRes response = BattleDriver.Sample("equipment");
        response.Players[0].State = PworldPlayerState.PpsOnline;
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        TroopData mine = game.Get<TroopsProxy>().Manager.MyTroop!;
        WildMonsterProxy monsters = game.Get<WildMonsterProxy>();
        fix3 place = mine.Position + new fix3(12, 0, 0);
        RoleData enemy = monsters.AddMonsterGroup(monsters.Manager.GetMonsterGroupConfig(90)![0], place, 0, 0)!.MainLeader!;
        RoleProxy roles = game.Get<RoleProxy>();
        roles.summonedHeroManager.Summon(new(mine.Position + new fix3(4, 0, 0), mine.Heroes[0], 1001) { LifeTime = 60, InheritSummonerAttributes = true });
        driver.Play(40);
        Assert.True(enemy.IsDead);
    }
}

using CSCommon.Bullet;
using CSCommon.Bullet.Data;
using CSCommon.PassiveImpact;
using CSCommon.PassiveImpact.Data;
using CSCommon.Skill;

namespace Ombrel.Simulation.Tests.Units;

/// <summary>A record serves one unit, and whoever leaves the battle takes along what acted in its name.</summary>
public class RecordTests
{
    [Fact]
    public void NobodyGetsTheRecordOfTheFallen()
    {
        using var field = new Monster.MonsterField(Monster.MonsterField.Row(900));
        TroopData troop = field.Troop(1, 40, 1);
        SoldierData fallen = troop.Soldiers[0];
        MonsterGroupData beaten = field.Spawn(900);
        RoleData leader = beaten.MainLeader!;
        field.Kill(fallen);
        field.Kill(beaten);
        field.Step(50);

        RoleManager roles = field.Game.Get<RoleProxy>().Manager;
        Assert.Null(roles.GetRole(fallen.Id));
        Assert.Same(leader, roles.GetRole(leader.Id));
        Assert.NotSame(fallen, field.Fights.Troops.AddSoldier(troop, 0, fallen.SerialNumber, 1, troop.Position, fix.Zero));
        MonsterGroupData next = field.Spawn(900);
        Assert.NotSame(beaten, next);
        Assert.NotSame(leader, next.MainLeader);
    }

    /// <summary>The new leader has the number of the fallen follower. That of the fallen leader, who stays registered, nobody gets.</summary>
    [Fact]
    public void TheNextMonstersHaveThePassiveEffectsOfTheLastOnesToo()
    {
        using var field = new Monster.MonsterField(
            Monster.MonsterField.Row(900, (14, "1000,0,1000,0")), Monster.MonsterField.MonsterRow(Monster.MonsterField.Common, (17, "1")), "",
            ("PassiveImpact", Buff.BuffRow.Effect(1, PassiveImpactData.TriggerEnum.Attack, "2000,500,1000,9000")));
        MonsterGroupData first = field.Spawn(900);
        RoleData fallen = first.MainLeader!;
        field.Kill(first);
        field.Step(15);
        MonsterGroupData next = field.Spawn(900);
        List<PassiveImpactData> effects = field.Game.Get<PassiveImpactProxy>().Manager.GetPassiveImpact(next)![PassiveImpactData.TriggerEnum.Attack];
        uint leader = next.MainLeader!.Id;
        Assert.Equal([fallen.Id, leader, leader, next.Followers[0].Id], effects.Select(effect => effect.Owner!.Id));
    }

    /// <summary>
    /// Neither the unit that a replaced soldier was nor its skills strike along with the new one. All attack twice as fast as
    /// usual, so that their blows of a second and a half must fit into half a second.
    /// </summary>
    [Fact]
    public void ReplacedSoldiersOfATowerStrikeAsTheFirst()
    {
        using var field = new FightField(
            SkillRow.Attack(FightField.SoldierAttack, (18, "attack,1,1000"), (73, "12")),
            ("PassiveSkill", "9901||1||7,10000" + new string('|', 22)));
        TroopData troop = field.Troop(1, 20, 0);
        field.Game.Get<PassiveSkillProxy>().AddPassiveSkill(troop, troop.Heroes[0], [9901]);
        for (int life = 0; life < 3; life++)
        {
            RoleData soldier = field.Game.Get<RoleProxy>().Manager.GetRole(field.Troops.AddSoldierForTowerDefence(troop, troop.Heroes[0], 1)[0])!;
            Assert.Single(field.Skills.GetSkills(soldier));
            field.Step();
            Assert.Equal(1.0 / 3, (double)soldier.SpeedFactor, 5);
            field.Calculator.TakeDamage(
                soldier, fix.MaxValue, null, FightCalculator.DamageType.Skill, false, true, OtherDamageType.None, 0, null, false);
            field.Step(15);
            Assert.Empty(field.Skills.GetSkills(soldier));
        }
    }

    /// <summary>Whoever comes back knows each ability once.</summary>
    [Fact]
    public void EveryLifeBeginsAlike()
    {
        using var game = new TestGame(("CustomAbilityDefCategory", "201|ChangeRogueAttributeEffect|2002,5"));
        CsPworldEnterRes response = BattleDriver.Sample("rapid-fire");
        foreach (CsPworldPlayer player in response.Players)
            player.Info.Formation[0].FormationItems.Values.First().Hero.Hero.Rogues.Add(102);
        var driver = new BattleDriver(game.Facade);
        driver.Enter(response);
        driver.Play(5);
        List<(fix IncDamage, int? Listeners)> lives = [];
        for (int life = 0; life < 4; life++)
        {
            TroopData troop = game.Get<TroopsProxy>().Manager.MyTroop!;
            HeroData hero = troop.Heroes[0];
            SkillData skill = game.Get<SkillProxy>().Manager.GetSkillConfig(hero.AttackData!.Id)!;
            BulletBase bullet = game.Get<BulletProxy>().AddBullet(hero, skill, hero, hero.Position, 0, hero.Position, 7001, null)!;
            lives.Add((bullet.IncDamage, game.Facade.RogueHooks.OnRoleAddedToMap?.GetInvocationList().Length));
            game.Kill(troop);
            for (int i = 0; i < 400 && game.Get<TroopsProxy>().Manager.MyTroop is not { IsDead: false }; i++)
                driver.Play(1);
        }
        Assert.Equal(5, Assert.Single(lives.Distinct()).IncDamage);
    }
}

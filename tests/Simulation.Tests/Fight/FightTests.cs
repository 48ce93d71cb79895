using CSCommon.PassiveImpact.Data;

namespace Ombrel.Simulation.Tests.Fight;

public class FightTests
{
    private const int Skill = 200;

    // The frame interval is a little more than a tenth of a second.
    [Theory]
    [InlineData("1000,500", new[] { 5 })]
    [InlineData("2000,200,1000", new[] { 1, 3, 5, 7, 9, 11 })]
    [InlineData("3000,500,3000,200", new[] { 5, 7, 9 })]
    [InlineData("5000,300,400,1000", new[] { 3, 7, 11 })]
    public void HitsFallAtTheirTimes(string hits, int[] steps)
    {
        using var field = new FightField(SkillRow.Attack(Skill, (29, hits)));
        (RoleData attacker, RoleData target) = Opponents(field);
        field.Fights.StartFight(attacker, field.Skill(Skill), false, null);

        var seen = new List<int>();
        for (int step = 1; step <= 20; step++)
        {
            fix before = target.Hp;
            field.StepFights();
            if (target.Hp < before)
                seen.Add(step);
        }
        Assert.Equal(steps, seen);
        Assert.False(field.Fights.FindFightBase(attacker, out _));
    }

    [Fact]
    public void ASkillHitsManyAndPushesThem()
    {
        using var field = new FightField(SkillRow.Attack(Skill, (1, "0"), (15, "5000"), (33, "3"), (40, "0,500,10000"), (44, "1000,500,100"), (45, "1")));
        RoleData attacker = field.Troop(1, 20, 1).Soldiers[0];
        List<RoleData> enemies = field.Troop(2, 22, 5).Followers;
        foreach (RoleData enemy in enemies)
            enemy.Position = attacker.Position + new fix3(1, 0, 0);
        attacker.Target = enemies[0];
        field.Fights.StartFight(attacker, field.Skill(Skill), false, null);
        Assert.True(attacker.DisableAttack);
        field.StepFights(5);

        Assert.False(attacker.DisableAttack);
        Assert.Equal([90, 95, 99, 100, 100], enemies.Select(enemy => (int)(long)fix.Ceiling(enemy.Hp)).Order());
        Assert.Equal(3, enemies.Count(enemy => enemy.State == StateEnum.KnockBack));
    }

    /// <summary>A fight that was broken off serves the next one at once, one that ends at its own work not before it is done.</summary>
    [Fact]
    public void TheNextFightGoesOnWithWhatTheLastOneLeft()
    {
        using var field = new FightField(SkillRow.Attack(Skill));
        (RoleData attacker, RoleData target) = Opponents(field);
        field.Fights.StartFight(attacker, field.Skill(Skill), false, null);
        FightBase first = Fight(attacker);
        field.Fights.StopFight(attacker);
        field.Fights.StartFight(target, field.Skill(Skill), false, null);
        Assert.Same(first, Fight(target));

        target.OnFightStart = (_, _, _) =>
        {
            field.Fights.StopFight(target);
            field.Fights.StartFight(attacker, field.Skill(Skill), false, null);
        };
        field.Fights.StopFight(target);
        field.Fights.StartFight(target, field.Skill(Skill), false, null);
        Assert.NotSame(first, Fight(attacker));

        FightBase Fight(RoleData role)
        {
            Assert.True(field.Fights.FindFightBase(role, out List<FightBase>? fights));
            return Assert.Single(fights);
        }
    }

    [Fact]
    public void ASecondPushEndsTheStateOfTheFirst()
    {
        using var field = new FightField(SkillRow.Attack(Skill, (29, "2000,200,1000"), (40, "0,500,1000"), (44, "1000,500,100")));
        (RoleData attacker, RoleData target) = Opponents(field);
        field.Fights.StartFight(attacker, field.Skill(Skill), false, null);
        field.StepFights(4);
        Assert.Equal((80, StateEnum.Stand), ((int)(long)target.Hp, target.State));
    }

    [Fact]
    public void ADoubleHitFollowsWithItsOwnFactor()
    {
        using var field = new FightField(SkillRow.Attack(Skill, (62, "300")), ("Misc", "74|500"));
        (RoleData attacker, RoleData target) = Opponents(field);
        attacker.Attribute.DoubleHitChances = 2;
        field.Fights.StartFight(attacker, field.Skill(Skill), false, null);
        field.StepFights(5);
        Assert.Equal(90, target.Hp);
        field.StepFights(10);
        Assert.Equal(85, target.Hp);
    }

    [Fact]
    public void ExtraCastsOfAHeroComeFrameAfterFrame()
    {
        using var field = new FightField(SkillRow.Attack(Skill, (29, "1000,100")), ("Misc", "74|1000"));
        HeroData hero = field.Troop(1, 20, 0).Heroes[0];
        RoleData target = field.Troop(2, 21, 1).Soldiers[0];
        target.Position = hero.Position;
        hero.Target = target;
        hero.ExtraNormalAtkCastTimes = 3;
        field.Fights.StartFight(hero, field.Skill(Skill), false, null);
        var hp = new List<int>();
        for (int i = 0; i < 6; i++)
        {
            field.StepFights();
            hp.Add((int)(long)target.Hp);
        }
        Assert.Equal([90, 80, 70, 60, 60, 60], hp);
    }

    [Fact]
    public void TheNextSkillStartsWhenThisOneEnds()
    {
        using var field = new FightField(string.Join('\n', SkillRow.Attack(Skill, (60, "201")), SkillRow.Attack(201, (25, "3000"))));
        (RoleData attacker, RoleData target) = Opponents(field);
        RoleData? told = null;
        field.Fights.StartFight(attacker, field.Skill(Skill), false, role => told = role);
        field.StepFights(5);
        Assert.Equal((attacker, 90), (told, (int)(long)target.Hp));
        Assert.True(attacker.IsAttacking);
        field.StepFights(5);
        Assert.Equal(60, target.Hp);
        Assert.False(attacker.IsAttacking);
    }

    [Fact]
    public void AStoppedFightHitsNobodyAndAnUnknownKindNeverStarts()
    {
        using var field = new FightField(string.Join('\n', SkillRow.Attack(Skill), SkillRow.Attack(201, (3, "9")), SkillRow.Attack(202, (7, "0"))));
        (RoleData attacker, RoleData target) = Opponents(field);
        field.Fights.StartFight(attacker, field.Skill(Skill), false, null);
        field.Fights.StopFight(attacker);
        field.Fights.StartFight(attacker, field.Skill(201), false, null);
        field.StepFights(10);
        Assert.Equal(100, target.Hp);
        Assert.Equal("Error The skill 201 has the unknown fight type 9", Assert.Single(field.Game.Complaints));

        // Too few numbers for its selector: the fight goes on with the target that the unit has.
        field.Fights.StartFight(attacker, field.Skill(202), false, null);
        field.StepFights(10);
        Assert.Equal(90, target.Hp);
        Assert.Equal("Error failed to create TargetSelector. SkillDef.Id: 202", field.Game.Complaints[1]);
    }

    // The buff that goes with the fight takes its owner's life, and with that all its fights are stopped once more.
    [Fact]
    public void AFightWhoseEndKillsItsOwnerIsStoppedOnce()
    {
        using var field = new FightField(SkillRow.Attack(Skill, (1, "0"), (37, "1,8001")),
            ("Buff", BuffRow.Of(8001, 900000)),
            ("PassiveImpact", BuffRow.Effect(1, PassiveImpactData.TriggerEnum.BuffRemoved, "1000,900000", (2, "8001"))));
        TroopData troop = field.Troop(1, 20, 2);
        HeroData hero = troop.Heroes[0];
        RoleData target = field.Troop(2, 21, 1).Soldiers[0];
        field.Game.Get<PassiveImpactProxy>().Manager.AddPassiveImpact(troop, hero, [1], null, null);
        field.Game.Get<BuffProxy>().AddBuff(hero, hero, 8001, 1);
        hero.Target = target;
        field.Fights.StartFight(hero, field.Skill(Skill), false, null);
        field.Fights.StartFight(hero, field.Skill(FightField.HeroAttack), false, null);
        field.Fights.StopFight(null);
        Assert.True(hero.IsDead);
        Assert.False(field.Fights.FindFightBase(hero, out _));

        FightBase[] free = [.. Enumerable.Range(0, 4).Select(_ => field.Fights.GetFreeFightUnit(SkillData.FightEnum.Normal)!)];
        Assert.Equal(4, free.Distinct().Count());
    }

    /// <summary>Cast where the hero stands, or at the place of its death.</summary>
    [Theory]
    [InlineData("19000,200000")]
    [InlineData("19000,200000,1000")]
    public void AHeroFallsWhenItsLastSkillHasHit(string impact)
    {
        using var field = new FightField(SkillRow.Attack(Skill, (1, "0"), (15, "5000"), (33, "9"), (45, "1")),
            ("PassiveImpact", BuffRow.Effect(1, PassiveImpactData.TriggerEnum.Die, impact)));
        TroopData troop = field.Troop(1, 20, 0, heroes: 2);
        HeroData hero = troop.Heroes[1];
        List<RoleData> enemies = field.Troop(2, 22, 3).Followers;
        foreach (RoleData enemy in enemies)
            enemy.Position = hero.Position;
        field.Game.Get<PassiveImpactProxy>().Manager.AddPassiveImpact(troop, hero, [1], null, null);

        field.Kill(hero);
        field.StepFights(4);
        Assert.Equal((true, 2), (hero.IsDead, troop.Heroes.Count));
        field.StepFights(1);
        Assert.All(enemies, enemy => Assert.True(enemy.Hp < enemy.MaxHp));
        Assert.Single(troop.Heroes);
    }

    [Fact]
    public void AHeroFallsWhenItsLastSkillIsBrokenOff()
    {
        using var field = new FightField(SkillRow.Attack(Skill, (1, "0")),
            ("PassiveImpact", BuffRow.Effect(1, PassiveImpactData.TriggerEnum.Die, "19000,200000")));
        TroopData troop = field.Troop(1, 20, 0, heroes: 2);
        field.Game.Get<PassiveImpactProxy>().Manager.AddPassiveImpact(troop, troop.Heroes[1], [1], null, null);
        field.Kill(troop.Heroes[1]);
        field.Fights.StopFight(null);
        Assert.Single(troop.Heroes);
    }

    public static TheoryData<string, string> Rings => new()
    {
        { BuffRow.Effect(1, PassiveImpactData.TriggerEnum.Skill, "19000,201000"), "Error The skill 201 starts itself without end" },
        { BuffRow.Effect(1, PassiveImpactData.TriggerEnum.AddBuff, "3000,9000,8001000,1000,3000,9000,8001000,1000"),
            "Error The passive effect 1 starts itself without end" },
    };

    /// <summary>Also one that would branch at each link.</summary>
    [Theory]
    [MemberData(nameof(Rings), DisableDiscoveryEnumeration = true)]
    public void WhatStartsItselfIsCut(string effect, string complaint)
    {
        using var field = new FightField(string.Join('\n', SkillRow.Attack(Skill, (1, "0"), (35, "1,8001,1")), SkillRow.Attack(201, (1, "0"))),
            ("PassiveImpact", effect), ("Buff", BuffRow.Of(8001, 1000)));
        TroopData troop = field.Troop(1, 20, 1);
        HeroData hero = troop.Heroes[0];
        RoleData target = field.Troop(2, 21, 1).Soldiers[0];
        field.Game.Get<PassiveImpactProxy>().Manager.AddPassiveImpact(troop, hero, [1], null, null);
        field.Strike(hero, target, Skill);
        field.Strike(hero, target, Skill);
        Assert.Equal(complaint, Assert.Single(field.Game.Complaints));
        Assert.True(target.Hp < target.MaxHp);
    }

    private static (RoleData Attacker, RoleData Target) Opponents(FightField field)
    {
        RoleData attacker = field.Troop(1, 20, 1).Soldiers[0];
        RoleData target = field.Troop(2, 21, 1).Soldiers[0];
        target.Position = attacker.Position;
        attacker.Target = target;
        return (attacker, target);
    }
}

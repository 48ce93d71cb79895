namespace Ombrel.Simulation.Tests.Skill;

/// <summary>A hero at (20, 20) uses a skill of each kind against soldiers whom the tests place; nobody else does anything.</summary>
public class SpecialAttackTests
{
    private const int Skill = 200;
    private const int Buff = 8001;
    private const int Pets = 900;

    // Ten a second up to 2.5: there the ring turns, and hits everybody in its band once more.
    [Fact]
    public void ARingGrowsAndShrinksAndHitsOnBothWays()
    {
        using FightField field = Field((3, "5"), (4, "10000,1000,1000,0"), (15, "2500"), (16, "1000,1000"));
        (HeroData hero, TroopData enemy) = Opponents(field, (21, 20), (22.4, 20), (24, 20));
        FightElectricRing fight = Start<FightElectricRing>(field, hero);
        int ends = 0;
        fight.OnRingDestroyed += _ => ends++;

        var radii = new List<double>();
        var hp = new List<string>();
        Limited.While(() => field.Fights.FindFightBase(hero, out _), () =>
        {
            field.StepFights();
            radii.Add(fight.Rings.Count > 0 ? Math.Round((double)fight.Rings[0].Radius, 4) : -1);
            hp.Add(HpOf(enemy));
        });
        Assert.Equal([1, 2, 2.5, 1.5, 0.5, 0, -1], radii);
        Assert.Equal(["90 100 100", "90 90 100", "90 80 100", "80 80 100", "80 80 100", "80 80 100", "80 80 100"], hp);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void WhereARingKillsAnotherBegins()
    {
        using FightField field = Field((3, "5"), (4, "10000,1000,0,0"), (15, "2500"), (16, "1000,1000"), (25, "20000"));
        (HeroData hero, TroopData enemy) = Opponents(field, (22, 20), (24, 20), (26, 20));
        List<RoleData> soldiers = [.. enemy.Soldiers];
        field.Game.Facade.RogueHooks.OnBeforeFightStart = param => ((FightElectricRing)param.FightBase!).OverrideData =
            new FightElectricRing.Override { DepthAdd = 1 }.Merge(new FightElectricRing.Override { MaxRadiusAdd = fix.Half });
        try
        {
            Start<FightElectricRing>(field, hero);
        }
        finally
        {
            field.Game.Facade.RogueHooks.OnBeforeFightStart = null;
        }
        field.StepFights(20);
        Assert.Equal([true, true, false], soldiers.Select(soldier => soldier.IsDead));
    }

    // Only heroes' rings and blades have numbers of their own.
    [Theory]
    [InlineData("5", "10000,1000,0,0")]
    [InlineData("6", "100,1000")]
    public void WhoIsNoHeroHitsAsStronglyAsTheLastOne(string kind, string parameters)
    {
        using FightField field = Field((3, kind), (4, parameters), (15, "1000"), (16, "1000,1000"));
        (HeroData hero, TroopData enemy) = Opponents(field, (21, 20));
        RoleData other = field.Troop(3, 20, 1).Soldiers[0];
        other.Position = hero.Position;
        Assert.Equal(["100", "90", "80"], new[] { other, hero, other }.Select(attacker =>
        {
            field.Fights.StartFight(attacker, field.Skill(Skill), false, null);
            field.StepFights(3);
            return HpOf(enemy);
        }));
    }

    // At once, then every half second, for 1.2 seconds and 0.3 more for each kill.
    [Fact]
    public void BladesHitInRoundsAndTurnLongerForEachKill()
    {
        using FightField field = Field((3, "6"), (4, "1200,500"), (15, "2000"), (33, "9"), (45, "1"));
        (HeroData hero, TroopData enemy) = Opponents(field, (21, 20), (20, 21.5), (23, 20));
        enemy.Soldiers[1].Hp = 15;
        RoleData first = enemy.Soldiers[0];
        FightRotatingBlade fight = Start<FightRotatingBlade>(field, hero);
        fight.DurationAddWhenKill = (fix)3 / 10;
        bool hasEnded = false;
        fight.OnEnded = () => hasEnded = true;

        var rounds = new List<int>();
        int steps = 0;
        Limited.While(() => !hasEnded, () =>
        {
            fix before = first.Hp;
            field.StepFights();
            steps++;
            if (first.Hp < before)
                rounds.Add(steps);
        });
        Assert.Equal([1, 5, 10, 15], rounds);
        Assert.Equal(15, steps);
        Assert.Equal(2, enemy.Soldiers.Count);
    }

    // Every frame is a round: who has left the blades' reach once is hit in every other round only, also by the next blades.
    [Fact]
    public void WhoComesBackToTheBladesIsHitHalfAsOften()
    {
        using FightField field = Field((3, "6"), (4, "600,100"), (15, "2000"));
        (HeroData hero, TroopData enemy) = Opponents(field, (21, 20), (20, 21));
        SoldierData leaving = enemy.Soldiers[0];
        Start<FightRotatingBlade>(field, hero);
        field.StepFights();
        leaving.Position = TroopField.At(30, 20);
        field.StepFights();
        leaving.Position = TroopField.At(21, 20);
        field.StepFights(4);
        Assert.Equal("70 40", HpOf(enemy));

        Start<FightRotatingBlade>(field, hero);
        field.StepFights(2);
        Assert.Equal("60 20", HpOf(enemy));
    }

    [Fact]
    public void AbilitiesStrengthenBladesTogether()
    {
        var first = new FightRotatingBlade.Override { EffectIdSet = 5, RadiusMulAdd = fix.Half, BuffIdMatchingAdd = [1, 2] };
        FightRotatingBlade.Override both = first;
        both.Merge(new FightRotatingBlade.Override { RadiusMulAdd = 1, BuffIdMatchingAdd = [2, 3] });
        Assert.Equal((5, fix.One + fix.Half), (both.EffectIdSet, both.RadiusMulAdd));
        Assert.Equal([1, 2, 3], both.BuffIdMatchingAdd);
        Assert.Equal([1, 2], first.BuffIdMatchingAdd);
    }

    [Fact]
    public void BeamsHurtTheirEndsAndWhoStandsBetween()
    {
        using FightField field = Field((3, "8"), (4, "0,1000,200,500"), (15, "6000"), (29, "2000,500,1400"), (33, "1"), (28, "1"));
        (HeroData hero, TroopData enemy) = Opponents(field, (25, 20), (22, 20.5), (22, 23));
        FightConnectRoles fight = Start<FightConnectRoles>(field, hero);
        RoleData target = Assert.Single(fight.RoleLinks).Target;
        List<SoldierData> others = enemy.Soldiers.Where(soldier => soldier != target).ToList();
        fix3 middle = (hero.Position + target.Position) * fix.Half;
        others[0].Position = middle + new fix3(0, 0, fix.Half);
        others[1].Position = middle + new fix3(0, 0, 3);
        field.StepFights(4);
        Assert.Equal([90, 90, 100], new[] { target, others[0], others[1] }.Select(role => (int)(long)fix.Round(role.Hp)));

        target.Hp = 0;
        target.State = StateEnum.Death;
        field.StepFights();
        Assert.NotEqual(target, Assert.Single(fight.RoleLinks).Target);
        field.StepFights(15);
        Assert.Empty(fight.RoleLinks);
        Assert.False(field.Fights.FindFightBase(hero, out _));
    }

    // Three strikes in three frames, then the chain has as many as the skill has targets.
    [Fact]
    public void LightningStrikesOneAfterTheOther()
    {
        using FightField field = Field((3, "4"), (15, "5000"), (16, "1000,3000"), (17, "1"), (29, "2000,500,900"), (33, "3"));
        (HeroData hero, TroopData enemy) = Opponents(field, (22, 20), (22, 21), (22, 19), (23, 20));
        Start<FightLightning>(field, hero);
        var strikes = new List<int>();
        for (int step = 1; step <= 12; step++)
        {
            fix before = Sum(enemy);
            field.StepFights();
            if (Sum(enemy) < before)
                strikes.Add(step);
        }
        Assert.Equal([5, 6, 7, 10], strikes);
        Assert.False(field.Fights.FindFightBase(hero, out _));
        Assert.False(hero.DisableAttack);
    }

    [Theory]
    [InlineData("1000")]
    [InlineData("")]
    public void ADashEndsInBuffsForThoseItReaches(string guideTime)
    {
        using FightField field = Field((3, "3"), (15, "2000"), (27, guideTime), (29, "4000,20000,5000,1000"), (33, "9"), (35, "9,8001,1"), (36, "9,8001,1"));
        (HeroData hero, TroopData enemy) = Opponents(field, (25, 20), (26, 20), (30, 20));
        List<SoldierData> soldiers = enemy.Soldiers;
        field.Fights.StartFight(hero, field.Skill(Skill), false, null);
        Assert.True(hero.DisableAttack);
        BuffManager buffs = field.Game.Get<BuffProxy>().Manager;
        field.StepFights(10);
        TroopField.Near(25, 20, hero.Position);
        Assert.Equal([true, true, false], soldiers.Select(soldier => buffs.IsContainBuff(soldier.Id, Buff)));
        Assert.True(buffs.IsContainBuff(enemy.Heroes[0].Id, Buff));
        Assert.Equal(hero.Group, enemy.Target);
        Assert.False(hero.DisableAttack);
        Assert.False(field.Fights.FindFightBase(hero, out _));
    }

    [Fact]
    public void WhoDiesInItsLastDashStaysDead()
    {
        using FightField field = Field((3, "3"), (15, "2000"), (29, "4000,20000,5000,1000"));
        (HeroData hero, _) = Opponents(field, (25, 20));
        field.Fights.StartDeathSkill(hero, field.Skill(Skill));
        field.Kill(hero);
        Assert.NotNull(hero.DoDieSkillEndCall);
        field.StepFights(10);
        Assert.Null(hero.DoDieSkillEndCall);
        Assert.True(hero.IsDead);
    }

    [Fact]
    public void TheWeakestSoldiersDieForTheirHero()
    {
        using FightField field = Field((3, "1"), (4, "300,500"), (35, "9,8001,1"));
        TroopData troop = field.Troop(1, 20, 10);
        HeroData hero = troop.Heroes[0];
        List<SoldierData> soldiers = [.. troop.Soldiers];
        for (int i = 0; i < soldiers.Count; i++)
            soldiers[i].SetTotalPower(100 - i * 5);
        field.Fights.StartFight(hero, field.Skill(Skill), false, null);
        Assert.Equal(soldiers.Take(7), troop.Soldiers);
        BuffManager buffs = field.Game.Get<BuffProxy>().Manager;
        field.StepFights(4);
        Assert.False(buffs.IsContainBuff(hero.Id, Buff));
        field.StepFights(1);
        Assert.True(buffs.IsContainBuff(hero.Id, Buff));
        Assert.False(field.Fights.FindFightBase(hero, out _));
    }

    [Fact]
    public void PetsDieForTheirMasterButNotTheirBoss()
    {
        using FightField field = Field((3, "7"), (4, "1000,2000,500"), (35, "9,8001,1"));
        HeroData hero = field.Troop(1, 20, 0).Heroes[0];
        WildMonsterProxy monsters = field.Game.Get<WildMonsterProxy>();
        MonsterGroupConfig row = monsters.Manager.GetMonsterGroupConfig(Pets)![0];
        MonsterGroupData pets = monsters.AddPetGroup(row, hero.Position, hero, 0, 5, 1, 1)!;
        RoleData[] members = [.. pets.Leaders];
        FightSacrificePets fight = Start<FightSacrificePets>(field, hero);
        FightSacrificePets.PetLink link = Assert.Single(fight.PetLinks);
        Assert.Equal((pets.MainLeader, 1, 2), (link.Pet, link.EffectId, link.EffectId2));
        field.StepFights(4);
        Assert.InRange((double)link.SacrificeProgress, 0.79, 0.81);
        Assert.All(members, pet => Assert.True(pet.Hp > 0));
        field.StepFights();
        Assert.Equal([true, true, false], members.Select(pet => pet.Hp <= 0));
        Assert.True(field.Game.Get<BuffProxy>().Manager.IsContainBuff(hero.Id, Buff));
        Assert.False(field.Fights.FindFightBase(hero, out _));
    }

    [Theory]
    [InlineData(1, 2)]
    [InlineData(5, 4)]
    [InlineData(6, 2)]
    [InlineData(8, 4)]
    public void AKindWithoutItsNumbersEndsAtOnce(int kind, int needed)
    {
        using FightField field = Field((3, kind.ToString()), (4, "1000"));
        (HeroData hero, _) = Opponents(field, (21, 20));
        field.Fights.StartFight(hero, field.Skill(Skill), false, null);
        Assert.False(field.Fights.FindFightBase(hero, out _));
        Assert.Equal($"Error The skill 200 needs {needed} parameters for its fight type {(SkillData.FightEnum)kind}", Assert.Single(field.Game.Complaints));
    }

    private static FightField Field(params (int, string)[] cells) => new(
        SkillRow.Attack(Skill, [(1, "0"), .. cells]), ("Buff", BuffRow.Of(Buff, 9000)),
        ("MonsterGroup", $"{Pets}|0||||0|0|0|0|0|3001000,0,0,0;3002000,0,0,0;3004000,0,0,0||0|0||0|0|||0|1000|1000|1000|1000|0|0"));

    private static (HeroData Hero, TroopData Enemy) Opponents(FightField field, params (double X, double Z)[] places)
    {
        HeroData hero = field.Troop(1, 20, 0).Heroes[0];
        TroopData enemy = field.Troop(2, 40, places.Length);
        hero.Position = TroopField.At(20, 20);
        for (int i = 0; i < places.Length; i++)
        {
            enemy.Soldiers[i].Position = TroopField.At(places[i].X, places[i].Z);
            field.Groups.RoleAddedToGroup(enemy.Soldiers[i]);
        }
        hero.Target = enemy.Soldiers[0];
        hero.Group!.Target = enemy;
        return (hero, enemy);
    }

    private static T Start<T>(FightField field, HeroData hero) where T : FightBase
    {
        field.Fights.StartFight(hero, field.Skill(Skill), false, null);
        Assert.True(field.Fights.FindFightBase(hero, out List<FightBase>? fights));
        return Assert.IsType<T>(Assert.Single(fights));
    }

    private static string HpOf(TroopData troop) => string.Join(' ', troop.Soldiers.Select(soldier => (int)(long)fix.Round(soldier.Hp)));

    private static fix Sum(TroopData troop) => troop.Soldiers.Aggregate(fix.Zero, (sum, soldier) => sum + soldier.Hp);
}

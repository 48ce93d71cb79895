using CSCommon.HeroSkill;
using CSCommon.Skill;

namespace Ombrel.Simulation.Tests.Fight;

public class SkillTests
{
    private const int Skill = 200;
    private const int Slot = 10;

    [Fact]
    public void AHerosSkillCostsAngerAndCoolsDown()
    {
        using var field = new FightField(
            SkillRow.Attack(Skill, (1, "0"), (11, "10000"), (12, "4"), (13, "10")), ("Misc", "88|3000,5000\n87|3000,5000\n92|0"));
        TroopData troop = field.Troop(1, 20, 1);
        HeroData hero = troop.Heroes[0];
        TroopData enemy = field.Troop(2, 21, 1);
        troop.Target = enemy;
        hero.Target = enemy.Soldiers[0];
        enemy.Soldiers[0].Position = hero.Position;
        field.Skills.AddHeroSkill(troop, hero, Slot, Skill, false);
        SkillData skill = hero.SkillData!;
        Assert.Equal((10, 4), ((int)(long)hero.MaxAnger, (int)(long)hero.Anger));

        // Every third attack of its soldiers brings five; its own attacks, counted anew each time, bring nothing.
        Assert.Equal(7, field.Skills.CanUseSkill(skill));
        SkillData attack = field.Skill(FightField.SoldierAttack);
        for (int i = 0; i < 6; i++)
        {
            field.Fights.AttackTimesToAnger(troop.Soldiers[0], attack);
            field.Fights.AttackTimesToAnger(hero, attack);
        }
        Assert.Equal(14, hero.Anger);

        hero.Attribute.BaseSkillCdDec = 2;
        hero.Attribute.SkillCdDec = (fix)6 / 10;
        field.Skills.UseSkill(troop, Slot, false);
        field.Skills.AddAnger(hero, 10, false);
        int frames = 0;
        for (; field.Skills.CanUseSkill(skill) == 6; frames++)
            field.StepFights();
        Assert.Equal(50, frames); // (10 - 2) / 1.6 seconds
        Assert.Equal(0, field.Skills.CanUseSkill(skill));
        Assert.Equal(90, enemy.Soldiers[0].Hp);

        hero.IsStun = true;
        Assert.Equal(1, field.Skills.CanUseSkill(skill));
        Assert.Equal(999, field.Skills.CanUseSkill(null));
        field.Skills.RemoveSkill(troop, Slot);
        field.Skills.UseSkill(troop, Slot, false);
        Assert.Equal("Warning 使用技能，但这个技能位置是空的， 按钮索引：10", Assert.Single(field.Game.Complaints));
    }

    [Fact]
    public void ACooldownIsShortenedByAShareOfTheWhole()
    {
        using var field = new FightField(SkillRow.Attack(Skill, (1, "0"), (11, "10000"), (12, "4"), (13, "10")), ("Misc", "92|0"));
        TroopData troop = field.Troop(1, 20, 1);
        HeroData hero = troop.Heroes[0];
        TroopData enemy = field.Troop(2, 21, 1);
        troop.Target = enemy;
        hero.Target = enemy.Soldiers[0];
        field.Skills.AddHeroSkill(troop, hero, Slot, Skill, false);
        field.Skills.AddAnger(hero, 10, false);
        field.Skills.UseSkill(troop, Slot, false);
        field.Skills.DecCd(hero, fix.Half);
        int frames = 0;
        for (; field.Skills.HasCd(hero.SkillData) && frames < 300; frames++)
            field.StepFights();
        Assert.Equal(50, frames);
    }

    [Theory]
    [InlineData(6001)]
    [InlineData(6002)]
    [InlineData(6003)]
    [InlineData(6004)]
    [InlineData(6005)]
    [InlineData(6006)]
    public void TheSampleHeroesHaveSkillsThatWork(int id)
    {
        using var field = new FightField();
        TroopData troop = field.Troop(1, 20, 4);
        HeroData hero = troop.Heroes[0];
        TroopData enemy = field.Troop(2, 22, 4);
        troop.Target = enemy;
        hero.Target = enemy.Soldiers[0];
        foreach (RoleData role in troop.GetAllRoles().Concat(enemy.GetAllRoles()))
        {
            role.Attribute.MaxHp = 1000;
            role.Hp = 500;
        }
        field.Skills.AddHeroSkill(troop, hero, Slot, id, false);
        Assert.InRange((double)hero.Anger, 1, (double)hero.MaxAnger - 1);
        Assert.Equal(7, field.Skills.CanUseSkill(hero.SkillData));
        field.Skills.AddAnger(hero, hero.MaxAnger, false);
        field.Skills.UseSkill(troop, Slot, true);
        Assert.Equal(6, field.Skills.CanUseSkill(hero.SkillData));
        field.StepFights(30);

        IEnumerable<RoleData> reached = hero.SkillData!.Type == SkillData.TypeEnum.Heal
            ? troop.Soldiers.Where(soldier => soldier.Hp > 500)
            : enemy.GetAllRoles().Where(role => role.Hp < 500);
        Assert.NotEmpty(reached);
        Assert.Equal(fix.Zero, hero.Anger);
        Assert.Empty(field.Game.Complaints);
    }

    // A tenth of the hit points brings 20; one hit brings it once, and the rest counts for the next.
    [Fact]
    public void DamageTakenBecomesAnger()
    {
        using var field = new FightField("", ("Misc", "89|100,20000"));
        HeroData hero = field.Troop(1, 20, 1).Heroes[0];
        hero.MaxAnger = 100;
        field.Fights.HurtToAnger(hero, 25);
        Assert.Equal((20, 15), ((int)(long)hero.Anger, (int)(long)fix.Round(hero.HurtValue)));
        field.Fights.HurtToAnger(hero, 0);
        Assert.Equal((40, 5), ((int)(long)hero.Anger, (int)(long)fix.Round(hero.HurtValue)));
    }

    [Fact]
    public void TimedSkillsCastThemselves()
    {
        using var field = new FightField(SkillRow.Attack(Skill, (11, "10000"), (15, "5000")));
        TroopData troop = field.Troop(1, 20, 0);
        HeroData hero = troop.Heroes[0];
        RoleData enemy = field.Troop(2, 22, 1).Soldiers[0];
        field.Skills.AddHeroNormalSkill(hero, Skill);
        SkillData skill = Assert.Single(field.Skills.GetSkills(hero));
        Assert.True(field.Skills.IsSkillFullCd(hero, skill));

        hero.Attribute.BaseSkillCdDec = 2;
        hero.Attribute.SkillCdDec = (fix)6 / 10;
        hero.Attribute.AttackSpeed = (fix)1 / 4;
        field.Skills.SKillHandle.Update(0);
        Assert.True(field.Fights.FindFightBase(hero, out List<FightBase>? fights));
        Assert.Equal(enemy, Assert.Single(fights).Target);

        // (10 - 2) / 1.6 / 1.25 seconds
        field.Skills.SKillHandle.Update(3.99f);
        Assert.False(field.Skills.IsSkillFullCd(hero, skill));
        field.Skills.SetSkillElapsed(hero, skill, 1);
        Assert.True(field.Skills.IsSkillFullCd(hero, skill));
        field.Skills.SKillHandle.RemoveSkill(hero, SkillManager.AllSlots);
        Assert.Empty(field.Skills.GetSkills(hero));
    }

    // One attack of a second and a half every second, at twice the speed: the next battle must find it out anew.
    [Fact]
    public void TheAttackSpeedOfAnEarlierBattleIsForgotten()
    {
        using var field = new FightField(SkillRow.Attack(Skill, (11, "1000"), (18, "attack,1,1000"), (73, "12")));
        HeroData hero = field.Troop(1, 20, 0).Heroes[0];
        for (int battle = 0; battle < 2; battle++)
        {
            hero.SpeedFactor = 1;
            hero.Attribute.AttackSpeed = 1;
            field.Skills.AddHeroNormalSkill(hero, Skill);
            field.Skills.SKillHandle.Update(0);
            Assert.Equal(1 / 3.0, hero.SpeedFactor, 1e-6);
            field.Skills.Clear();
        }
    }

    [Fact]
    public void RecordsAreSharedClonedAndPooled()
    {
        using var field = new FightField(string.Join('\n', SkillRow.Attack(Skill), SkillRow.Attack(201)));
        TroopData troop = field.Troop(1, 20, 0);
        SkillManager skills = field.Skills.Manager;
        SkillData shared = skills.GetSkillConfig(Skill)!;
        shared.FinalCd = 5;
        Assert.Same(shared, skills.GetSkillConfig(Skill));
        Assert.Equal(fix.Zero, shared.FinalCd);

        SkillData first = skills.AddSkill(troop, 1, Skill)!;
        SkillData second = skills.AddSkill(troop, 1, 201)!;
        Assert.NotSame(shared, first);
        Assert.Same(first, skills.GetSkill(troop, 1));
        skills.RemoveSkill(troop, 1);
        Assert.Same(second, skills.GetSkill(troop, 1));
        Assert.Same(first, skills.AddSkill(troop, 2, Skill));
        skills.RemoveSkill(troop, SkillManager.AllSlots);
        Assert.Null(skills.GetSkill(troop));
    }

    public static TheoryData<int, string, Func<SkillData, object?>, object?> Cells => new()
    {
        { 11, "1000,3000", skill => skill.Cd, new fix2(1, 3) },
        { 11, "2000", skill => skill.Cd, new fix2(2, 2) },
        { 16, "1000,4500", skill => (skill.RangeType, skill.Radius), (SkillData.AttackRangeEnum.Circle, (fix)4.5) },
        { 16, "", skill => (skill.RangeType, skill.Radius), (SkillData.AttackRangeEnum.None, (fix)2) },
        { 16, "3000,2000,8000", skill => (skill.RangeType, skill.Width, skill.Height), (SkillData.AttackRangeEnum.None, (fix)2, (fix)8) },
        { 18, "a,2,1000,b,1,500,c", skill => string.Join(' ', skill.AttackAnimation!.Select(a => a.Name + a.Times)), "a2 b1" },
        { 29, "4000,10000,5000,1000", skill => (skill.HitTime!.StartTime, skill.HitTime.Time, skill.HitTime.Duration), (fix.Half, (fix)5, (fix)1) },
        { 29, "2000,300", skill => skill.HitTime, null },
        { 35, "1,1001,2,9,1002,1,7", skill => string.Join(' ', skill.SelfBuff!.Select(buff => buff.BuffId)), "1001 1002" },
        { 40, "2000,3000,10000,1000", skill => skill.KnockBack, null },
        { 52, "", skill => skill.TraceTime, -1 },
        { 71, "1,5,2", skill => skill.SummonPet, null },
    };

    [Theory]
    [MemberData(nameof(Cells), DisableDiscoveryEnumeration = true)]
    public void CellsOfARow(int column, string text, Func<SkillData, object?> read, object? expected) =>
        Assert.Equal(expected, read(SkillRow.Record(SkillRow.Of(Skill, (15, "2000"), (column, text)))));

    [Fact]
    public void RogueAbilitiesChangeARecordUntilTheyAreCleared()
    {
        SkillData skill = SkillRow.Record(SkillRow.Of(Skill, (13, "100"), (15, "5000"), (16, "1000,4000"), (18, "a,1,1000"), (29, "2000,200,1000"), (33, "2"), (35, "1,7,1")));
        skill.AngleIncMul = 0.333f;
        skill.AttackRangeIncMul = new() { Type = SkillData.AttackRangeEnum.Circle, Radius = fix.Half };
        skill.AttackAnimTimesIncMul = 2;
        skill.HitTimeIncMul = new() { Duration = 1 };
        skill.SelfBuffExtra = [new() { BuffId = 8 }];
        skill.TargetCountAdd = 3;
        Assert.Equal((133, 3, 5), (skill.CostAnger, skill.AttackAnimation![0].Times, skill.TargetCount));
        Assert.Equal((7.5, 6.0, 2.0), ((double)skill.Distance, (double)skill.Radius, (double)skill.HitTime!.Duration));
        Assert.Equal([7, 8], skill.SelfBuff!.Select(buff => buff.BuffId));

        skill.ClearRogue();
        Assert.Equal((100, 1, 2, 5.0), (skill.CostAnger, skill.AttackAnimation![0].Times, skill.TargetCount, (double)skill.Distance));
        Assert.Equal(7, Assert.Single(skill.SelfBuff!).BuffId);
    }

    [Fact]
    public void ADrawOfRandomBuffsWeighsThem()
    {
        using var field = new FightField();
        SkillData skill = SkillRow.Record(SkillRow.Of(Skill, (46, "200,1,501,1,30,1,502,1,70,1,503,1,0")));
        var drawn = new List<SkillData.RandomBuffInfoItem>();
        int before = field.Game.Facade.LogicFrame.CallRandomTimes;
        skill.GetSelfRandomBuffInfoItem(field.Fights, drawn);
        Assert.Equal((200, 200), (drawn.Count, field.Game.Facade.LogicFrame.CallRandomTimes - before));
        Assert.InRange(drawn.Count(buff => buff.BuffId == 501), 40, 80);
        Assert.DoesNotContain(drawn, buff => buff.BuffId == 503);
    }

    [Fact]
    public void HeroSkillsAreUnlockedByStars()
    {
        using var field = new FightField("", ("HeroSkillDef", "123|2,3"), ("HeroSkillLevelDef", "12301|501|7,8||2500\n12302|502|||2500\n45601|503|||0"));
        HeroSkillProxy skills = field.Game.Get<HeroSkillProxy>();
        HeroData hero = field.Troop(1, 20, 0).Heroes[0];
        hero.DefaultSkillConfig = [12301, 12302];
        hero.OtherSkillConfig.Add(45601);
        skills.SetHeroSkill(hero, 9, 2, false);
        Assert.Equal((503, 0), (hero.SkillId, hero.NormalSkillId.Count));

        hero.SkillId = 0;
        skills.SetHeroSkill(hero, 0, 3, false);
        Assert.Equal((501, fix.Half), (hero.SkillId, hero.SkillPowerFactor));
        Assert.Equal([502], hero.NormalSkillId);
        Assert.Equal([7, 8], hero.PassiveSkillId);
    }

    // Angles 0.4 and 0.6 open a fan of 0.3 to both sides around the side of smaller z; a lone point stands opposite.
    [Fact]
    public void MountedPointsStandInAFan()
    {
        static string Mounted(int id, string angle) => SkillRow.Attack(id, (67, "gun"), (69, angle), (70, "1000"));
        using var field = new FightField(string.Join('\n', Mounted(Skill, "400"), Mounted(201, "600")));
        HeroData hero = field.Troop(1, 20, 0).Heroes[0];
        field.Skills.AddHeroNormalSkill(hero, Skill);
        SkillData first = field.Skills.GetSkills(hero)[0];
        Assert.Equal(new fix3(0, 0, 1), first.EmissionLocalPosition);

        field.Skills.AddHeroNormalSkill(hero, 201);
        SkillData second = field.Skills.GetSkills(hero)[1];
        AssertNear(-double.Sin(0.3), -double.Cos(0.3), first.EmissionLocalPosition);
        AssertNear(double.Sin(0.3), -double.Cos(0.3), second.EmissionLocalPosition);
        Assert.Equal(hero.Position + second.EmissionLocalPosition, second.EmissionPosition);
    }

    private static void AssertNear(double x, double z, fix3 actual)
    {
        Assert.Equal(x, actual.x, 1e-3);
        Assert.Equal(z, actual.z, 1e-3);
    }
}

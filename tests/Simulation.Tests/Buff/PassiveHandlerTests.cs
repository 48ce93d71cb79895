using CSCommon.PassiveSkill.Data;
using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace Ombrel.Simulation.Tests.Buff;

/// <summary>What passive skills, effects and skills do again and again in one battle.</summary>
public sealed class PassiveHandlerTests : IDisposable
{
    private const int LastStand = 8001;
    private const int Deadly = 8002;
    private const int OneSkill = 8003;
    private const int Mark = 8004;
    private const int Cast = 300;

    private readonly FightField _field = new(
        SkillRow.Attack(Cast, (1, "0"), (7, "0,0")),
        ("Buff", string.Join('\n',
            BuffRow.Of(LastStand, 900000, (36, "500,48000,30000")),
            BuffRow.Of(Deadly, 1000, (17, "0,-500000")),
            BuffRow.Of(OneSkill, 1000, (43, "1")),
            BuffRow.Of(Mark, 900000))),
        ("PassiveImpact", string.Join('\n',
            BuffRow.Effect(1, TriggerEnum.RecruitSoldier, "26000,8004000", (3, "2"), (4, "1")),
            BuffRow.Effect(2, TriggerEnum.RecruitSoldier, "3000,9000,8004000,1000", (3, "2"), (4, "1")))),
        ("PassiveSkill", string.Join('\n',
            Skill(1, (13, "9000,0,48000,2000")),
            Skill(2, (9, "9000,1000,8004000,1000;9000,1000,8004000,1000")),
            Skill(3, (10, "1000,0,1000,8002000,1000")),
            Skill(4, (24, "1000,0,5000,0,0,1000,0,1000")))));

    public void Dispose() => _field.Dispose();

    // Two for each soldier: what a change takes back is what the last one gave.
    [Fact]
    public void AnAttributeFollowsTheNumberOfSoldiers()
    {
        TroopData troop = _field.Troop(1, 20, 5);
        HeroData hero = troop.Heroes[0];
        AddSkill(hero, 1);
        var damage = new List<int>();
        while (troop.Soldiers.Count > 1)
        {
            SoldierData soldier = troop.Soldiers[^1];
            soldier.Hp = 0;
            _field.Troops.RoleDie(soldier, false, true);
            damage.Add(fix.FloorToInt(hero.Attribute.Damage));
        }
        Assert.Equal([18, 16, 14, 12], damage);
    }

    [Fact]
    public void AnAttributeComesAndGoesWithLowHealth()
    {
        HeroData hero = _field.Troop(1, 20, 0).Heroes[0];
        _field.Game.Get<BuffProxy>().AddBuff(hero, hero, BuffData.TargetEnum.Target, LastStand, 1, 0);
        var damage = new List<int>();
        foreach (int hp in new[] { 60, 50, 51, 20, 100, 10, 90 })
        {
            hero.Hp = hp;
            _field.Game.Get<PassiveSkillProxy>().RoleHpChanged(hero);
            damage.Add(fix.FloorToInt(hero.Attribute.Damage));
        }
        Assert.Equal([10, 40, 10, 40, 10, 40, 10], damage);
    }

    /// <summary>Five hit points a second for somebody of its troop, as long as it lives and nobody fights. Heroes don't.</summary>
    [Fact]
    public void ASoldierHealsItsTroop()
    {
        TroopData troop = _field.Troop(1, 20, 2, heroes: 2);
        (SoldierData healer, SoldierData wounded) = (troop.Soldiers[0], troop.Soldiers[1]);
        AddSkill(troop.Heroes[1], 4);
        wounded.Hp = 50;
        _field.Step(20);
        Assert.Equal(50, wounded.Hp);

        healer.PassiveSkillId.Add(4);
        _field.Game.Get<PassiveSkillProxy>().AddSoldier(healer);
        _field.Step(20);
        Assert.Equal(60, wounded.Hp);
        _field.Kill(healer);
        _field.Step(20);
        Assert.Equal(60, wounded.Hp);
    }

    // The killer's skill was the last one added; those of the dead go while all are stepped.
    [Fact]
    public void AHeroWithSeveralSkillsMayDieOfAnotherOnes()
    {
        HeroData victim = _field.Troop(1, 20, 0).Heroes[0];
        HeroData killer = _field.Troop(2, 50, 0).Heroes[0];
        AddSkill(victim, 3, 3);
        AddSkill(killer, 3);
        killer.Group!.Target = victim.Group;
        killer.Group.IsAttacking = true;
        for (int i = 0; i < 12; i++)
            _field.Game.Get<PassiveSkillProxy>().EnterFrame(Frame.LogicFrame.FrameIntervalF, null!);
        Assert.True(victim.IsDead);
        Assert.Empty(_field.Game.Complaints);
    }

    // Recruits join without a unit that did it: buffs have no giver then, but they can be taken.
    [Fact]
    public void AnEventWithoutAUnitStillReachesTheOwner()
    {
        HeroData hero = _field.Troop(1, 20, 0).Heroes[0];
        BuffProxy buffs = _field.Game.Get<BuffProxy>();
        PassiveImpactProxy effects = _field.Game.Get<PassiveImpactProxy>();
        buffs.AddBuff(hero, hero, BuffData.TargetEnum.Target, Mark, 1, 0);
        effects.Manager.AddPassiveImpact(hero.Group!, hero, [1, 2], null, null);
        effects.TestTrigger(hero.Group, null, null, TriggerEnum.RecruitSoldier);
        Assert.False(buffs.Manager.IsContainBuff(hero.Id, Mark));
    }

    // The second skill after such a buff takes it away, also when it has ended by itself: only then the next one waits again.
    [Fact]
    public void BuffsForOneSkillAreCollectedAnewAfterThatSkill()
    {
        HeroData hero = _field.Troop(1, 20, 0).Heroes[0];
        GroupData group = hero.Group!;
        BuffProxy buffs = _field.Game.Get<BuffProxy>();
        buffs.AddBuff(hero, hero, BuffData.TargetEnum.Target, OneSkill, 1, 0);
        UseSkill(hero);
        Assert.True(group.IsUseBuffSkill);
        for (int i = 0; i < 11; i++)
            buffs.EnterFrame(Frame.LogicFrame.FrameIntervalF, null!);
        Assert.False(buffs.Manager.IsContainBuff(hero.Id, OneSkill));

        // Its record serves a unit of another troop meanwhile.
        HeroData other = _field.Troop(2, 50, 0).Heroes[0];
        buffs.AddBuff(other, other, BuffData.TargetEnum.Target, OneSkill, 1, 0);
        UseSkill(hero);
        Assert.False(group.IsUseBuffSkill);
        Assert.True(buffs.Manager.IsContainBuff(other.Id, OneSkill));
    }

    private void UseSkill(HeroData hero)
    {
        _field.Fights.StartFight(hero, _field.Skill(Cast), false, null);
        _field.StepFights(10);
        Assert.False(_field.Fights.FindFightBase(hero, out _));
    }

    private void AddSkill(HeroData hero, params int[] ids) =>
        _field.Game.Get<PassiveSkillProxy>().AddPassiveSkill((TroopData)hero.Group!, hero, ids);

    private static string Skill(int id, params (int Column, string Text)[] cells)
    {
        string[] row = Enumerable.Repeat("", PassiveSkillData.Columns).ToArray();
        row[0] = id.ToString();
        foreach ((int column, string text) in cells)
            row[column] = text;
        return string.Join('|', row);
    }
}

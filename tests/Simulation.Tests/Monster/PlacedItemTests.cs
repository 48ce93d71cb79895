using CSCommon.WildMonsterGroupAI;
using static Ombrel.Simulation.Tests.Monster.MonsterField;

namespace Ombrel.Simulation.Tests.Monster;

/// <summary>Items of camp 7 that wild monsters run into.</summary>
public class PlacedItemTests
{
    private const int Id = 900;
    private const int Skill = 201;
    private const int Buff = 8001;

    /// <summary>Ready at once; the cooldown of 5 runs from the end of the 0.875 seconds that a strike takes.</summary>
    [Fact]
    public void ATrapCastsItsSkillAndIsGoneAfterTheLast()
    {
        using MonsterField field = Field(7);
        MonsterGroupData trap = Place(field, 5, 1, 2, Skill);
        var casts = new List<int>();
        int frame = 0;
        trap.MainLeader!.OnFightStart = (_, _, _) => casts.Add(frame);
        for (frame = 1; frame <= 20; frame++)
            field.Step();
        Assert.Empty(casts);
        MonsterGroupData victim = field.Spawn(Id);
        for (; frame <= 100; frame++)
            field.Step();
        Assert.Equal([21, 81], casts);
        Assert.True(trap.IsDead);
        Assert.False(victim.IsDead);
    }

    /// <summary>The strike is over before the trap has spent itself.</summary>
    [Fact]
    public void ATrapWithAQuickSkillIsGoneToo()
    {
        using MonsterField field = Field(7, (29, "1000,100"));
        MonsterGroupData trap = Place(field, 5, 1, 1, Skill);
        field.Spawn(Id);
        field.Step(10);
        Assert.True(trap.IsDead);
    }

    [Fact]
    public void ABuffIsGivenOnceInEachCooldown()
    {
        using MonsterField field = Field(6);
        MonsterGroupData item = Place(field, 1, 1, 2, Buff, 1);
        MonsterGroupData victim = field.Spawn(Id);
        BuffManager buffs = field.Game.Get<BuffProxy>().Manager;
        int Count() => buffs.GetBuff(victim.MainLeader!.Id)?.Count ?? 0;
        field.Step(1);
        Assert.Equal(1, Count());
        field.Step(9);
        Assert.Equal(1, Count());
        field.Step(1);
        Assert.Equal(2, Count());
        Assert.False(item.IsDead);
        field.Step(1);
        Assert.True(item.IsDead);
    }

    /// <summary>Control comes back by the battle's clock, once for each flight.</summary>
    [Fact]
    public void TheThrownCantBeControlledUntilTheyLand()
    {
        using MonsterField field = Field(7);
        MonsterGroupData group = field.Spawn(Id);
        foreach (fix seconds in new fix[] { 1, 2 })
        {
            group.IsDisableControl = true;
            field.Monsters.ParabolaMove(group, new Parabola(), seconds, 0);
        }
        field.Step(19);
        Assert.True(group.IsDisableControl);
        field.Step(1);
        Assert.False(group.IsDisableControl);
    }

    private static MonsterField Field(int mode, params (int Column, string Text)[] skill) => new(
        Row(Id, (15, "0")) + "\n" + Row(901, (5, "7"), (7, "0"), (15, mode.ToString()), (24, "2000")),
        MonsterRow(Common), SkillRow.Attack(Skill, [(1, ""), .. skill]), ("Buff", BuffRow.Of(Buff, 100000)));

    private static MonsterGroupData Place(MonsterField field, params fix[] parameters)
    {
        MonsterGroupData item = field.Spawn(901);
        Assert.True(field.Game.Get<WildMonsterGroupAIProxy>().TryGetAI(item, out BehaviourBase? behaviour));
        behaviour.SetParameters(parameters);
        return item;
    }
}

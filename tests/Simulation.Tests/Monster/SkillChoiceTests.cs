using static Ombrel.Simulation.Tests.Monster.MonsterField;

namespace Ombrel.Simulation.Tests.Monster;

/// <summary>What a lone monster casts against a troop that stands in its reach.</summary>
public class SkillChoiceTests
{
    private const int Id = 900;
    private const int First = 201;
    private const int Second = 202;
    private const int Low = 203;
    private const int Lower = 204;

    [Fact]
    public void EachSkillHasItsTimeAndAttacksFillTheRest()
    {
        using MonsterField field = Field((16, $"3,10,{First};3,4,{Second}"));
        (MonsterGroupData group, _) = Fight(field);
        Assert.Equal("30:201 35:202 75:202 115:202 130:201 155:202", Casts(field, group, 160));
    }

    /// <summary>The clock runs on while nobody fights: what fell due meanwhile comes at once.</summary>
    [Fact]
    public void SkillsGetReadyBetweenFights()
    {
        using MonsterField field = Field((16, $"3,100,{First}"));
        (MonsterGroupData group, TroopData troop) = Fight(field);
        Casts(field, group, 10);
        field.Monsters.ExitFightState(group);
        field.Fights.StepFights(30);
        field.Monsters.EnterFightState(group);
        group.Target = troop;
        Assert.Equal("1:201", Casts(field, group, 20));
    }

    /// <summary>Who casts already waits until the other skill's interval is over.</summary>
    [Fact]
    public void LostHitPointsCallForSkills()
    {
        using MonsterField field = Field((15, "0"), (18, $"80,5,{Low};50,7,{Lower}"));
        (MonsterGroupData group, _) = Fight(field);
        var casts = new List<int>();
        group.MainLeader!.OnFightStart = (_, skill, _) => casts.Add(skill.Id);
        group.MainLeader.Hp = 60;
        Assert.Equal([Low], casts);
        group.MainLeader.Hp = 40;
        group.MainLeader.Hp = 39;
        Assert.Equal([Low], casts);
        Assert.Equal("50:203 70:204 100:203", Casts(field, group, 105));
    }

    [Fact]
    public void TheConfusedFightOn()
    {
        using MonsterField field = Field();
        (MonsterGroupData group, _) = Fight(field);
        group.MainLeader!.IsConfusion = true;
        field.Monsters.ExitFightState(group);
        Assert.True(group.IsAttacking);
        group.MainLeader.IsConfusion = false;
        field.Monsters.ExitFightState(group);
        Assert.False(group.IsAttacking);
        Assert.Null(group.MainLeader.HpChangeCall);
    }

    private static MonsterField Field(params (int Column, string Text)[] monster) => new(
        Row(Id, (15, "0")), MonsterRow(Common, monster),
        string.Join('\n', new[] { First, Second, Low, Lower }.Select(id => SkillRow.Attack(id, (1, ""), (15, "50000")))));

    private static (MonsterGroupData, TroopData) Fight(MonsterField field)
    {
        TroopData troop = field.Troop(500, 21);
        troop.Heroes[0].DisableAttack = troop.Heroes[0].IsInvincible = true;
        MonsterGroupData group = field.Spawn(Id);
        group.Target = troop;
        field.Monsters.EnterFightState(group);
        return (group, troop);
    }

    /// <summary>The frames of the skills; normal attacks are left out.</summary>
    private static string Casts(MonsterField field, MonsterGroupData group, int frames)
    {
        var casts = new List<string>();
        int frame = 0;
        group.MainLeader!.OnFightStart = (_, skill, _) =>
        {
            if (!skill.IsNormalAttack)
                casts.Add($"{frame}:{skill.Id}");
        };
        for (frame = 1; frame <= frames; frame++)
            field.Step();
        return string.Join(' ', casts);
    }
}

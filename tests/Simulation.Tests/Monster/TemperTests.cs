using CSCommon.WildMonsterGroupAI;
using static Ombrel.Simulation.Tests.Monster.MonsterField;

namespace Ombrel.Simulation.Tests.Monster;

/// <summary>A group at (20, 20) notices troops 12 away and fights them 7 away: 8 and 3, and the 4 of the troop.</summary>
public class TemperTests
{
    private const int Id = 900;

    [Fact]
    public void WhoComesNearIsAttackedAndWhoLeavesIsLetGo()
    {
        using var field = new MonsterField(Row(Id));
        TroopData troop = Bystander(field, 32.5);
        MonsterGroupData group = field.Spawn(Id);
        field.Step(20);
        Assert.Equal((BehaviourBase.StateEnum.Idle, TroopField.At(20, 20)), (group.BehaviourState, group.Position));

        // It sets out at the next look, and needs a second for 3 of the 5 that are too many.
        Place(troop, 31.5);
        field.Step(10);
        Assert.Equal((BehaviourBase.StateEnum.Fight, false, troop), (group.BehaviourState, group.IsAttacking, group.Target));
        field.Step(20);
        Assert.True(group.IsAttacking);
        Assert.InRange((double)group.Position.x, 24.4, 26.5);

        Place(troop, 50);
        field.Step(10);
        Assert.Equal((BehaviourBase.StateEnum.Idle, false, null), (group.BehaviourState, group.IsAttacking, group.Target));
        Assert.Equal(5, (double)group.Speed, 1e-6);
        field.Step(20);
        Assert.Equal((TroopField.At(20, 20), true), (group.Position, group.IsStatic));
        Assert.Equal(3, (double)group.Speed, 1e-6);
    }

    /// <summary>Only groups that roam set out again.</summary>
    [Fact]
    public void WhoIsStunnedOnTheWayBackFightsNoMore()
    {
        using var field = new MonsterField(Row(Id));
        TroopData troop = Bystander(field, 31.5);
        MonsterGroupData group = field.Spawn(Id);
        field.Step(40);
        Place(troop, 50);
        field.Step(12);
        field.Fights.Groups.Stun(group, true);
        field.Step(5);
        field.Fights.Groups.Stun(group, false);
        Assert.NotEqual(TroopField.At(20, 20), group.Position);
        Place(troop, 31.5);
        field.Step(20);
        Assert.Equal((null, 5), (group.Target, fix.RoundToInt(group.Speed)));
    }

    [Theory]
    [InlineData(31.5, true)]
    [InlineData(32.5, false)]
    public void ThePassiveStrikeBackAtThoseInReach(double x, bool isAngry)
    {
        using var field = new MonsterField(Row(Id, (15, "2")));
        TroopData troop = Bystander(field, x);
        MonsterGroupData group = field.Spawn(Id);
        field.Step(20);
        Assert.Null(group.Target);
        field.Fights.Groups.HitGroup(troop, group.MainLeader!);
        Assert.Equal(isAngry, group.Target == troop);
        if (!isAngry)
            return;
        Place(troop, 50);
        field.Step(10);
        Assert.Null(group.Target);
    }

    /// <summary>All the time at way points counts: after the first stop the others are over at once.</summary>
    [Fact]
    public void APatrolRestsOnce()
    {
        using var field = new MonsterField(Row(Id, (16, "1"), (17, "23000,20000,23000,23000,20000,23000"), (18, "2000,2000,2000")));
        MonsterGroupData group = field.Spawn(Id);
        fix3[] stops = [TroopField.At(23, 20), TroopField.At(23, 23), TroopField.At(20, 23), TroopField.At(20, 20)];
        int[] frames = new int[stops.Length];
        for (int i = 0; i < 64; i++)
        {
            field.Step();
            if (Array.IndexOf(stops, group.Position) is >= 0 and int stop)
                frames[stop]++;
        }
        Assert.InRange(frames[0], 20, 21);
        Assert.All(frames[1..], count => Assert.InRange(count, 1, 2));
    }

    [Fact]
    public void MonstersThatPreferTheirKindLeaveATroopForIt()
    {
        using var field = new MonsterField(Row(Id, (6, "1")) + "\n" + Row(901, (3, "20000,27500"), (5, "77"), (15, "0")));
        TroopData troop = Bystander(field, 23);
        MonsterGroupData group = field.Spawn(Id);
        field.Step(10);
        Assert.Equal(troop, group.Target);
        MonsterGroupData other = field.Spawn(901);
        field.Step(10);
        Assert.Equal(other, group.Target);
    }

    /// <summary>A wave's group looks anew at whom to fight every two seconds, and stands still while it is told to.</summary>
    [Theory]
    [InlineData("0", "FIFIFIFI")]
    [InlineData("1", "FFFFFFFF")]
    public void AWaveFightsWhomItFinds(string continues, string states)
    {
        using var field = new MonsterField(Row(Id, (15, "3"), (19, continues)));
        TroopData troop = Bystander(field, 21);
        MonsterGroupData group = field.Spawn(Id);
        group.Target = troop;
        Assert.Equal(states, States(field, group));
        group.StayParams.AddRange([10, 13]);
        Assert.Equal(continues == "0" ? "FIIIFIFI" : "FIIIFFFF", States(field, group));
    }

    private static string States(MonsterField field, MonsterGroupData group)
    {
        string states = "";
        for (int i = 0; i < 8; i++)
        {
            field.Step(10);
            states += group.BehaviourState.ToString()[0];
        }
        return states;
    }

    [Fact]
    public void TheDeadLeaveTheFieldAfterASecond()
    {
        using var field = new MonsterField(Row(Id, (14, "1000,0,1000,0;1000,0,0,1000")));
        MonsterGroupData group = field.Spawn(Id);
        RoleData[] followers = [.. group.Followers];
        Assert.Equal(group.Leaders[0], followers[1].Leader);
        field.Kill(group.Leaders[0]);
        Assert.Equal((followers[0], 2), (group.MainLeader, group.Followers.Count));
        field.Kill(group);
        Assert.True(group is { IsDead: true, DisabledCollision: true });
        field.Step(9);
        Assert.Single(field.Groups);
        field.Step(1);
        Assert.Empty(field.Groups);
        Assert.Null(field.Fights.Groups.GetGroup(group.Id));
    }

    // Stands whatever happens.
    private static TroopData Bystander(MonsterField field, double x)
    {
        TroopData troop = field.Troop(500, x);
        foreach (RoleData hero in troop.Leaders)
            hero.DisableAttack = hero.IsInvincible = hero.IsStay = true;
        return troop;
    }

    private static void Place(TroopData troop, double x) =>
        troop.Position = troop.MainLeader!.Position = TroopField.At(x, 20);
}

using static Ombrel.Simulation.Tests.Monster.MonsterField;

namespace Ombrel.Simulation.Tests.Monster;

/// <summary>When groups come. The clock is looked at once a second, in every tenth frame.</summary>
public class SpawnerTests
{
    private const int Id = 900;

    [Theory]
    // The second that ends the delay counts towards the first interval.
    [InlineData("6000,5000,3000,10000", false, "50 140 240")]
    [InlineData("1000,3000,0", true, "30")]
    [InlineData("1000,3000,1000", false, "10")]
    // Killed in the frame after it came: the interval counts from the end of its group.
    [InlineData("1000,3000,1000", true, "10 40 70 100 130 160 190 220 250")]
    [InlineData("7000,2000,5000", true, "20 70 120 170 220")]
    [InlineData("9000,1000,12000", false, "120")]
    [InlineData("1000,3000", false, "")]
    public void ByTheClock(string condition, bool areKilled, string frames)
    {
        using var field = new MonsterField(Row(Id, (2, condition)));
        field.Spawner.AddMonsterGroup([Id]);
        var born = new List<int>();
        var seen = new HashSet<uint>();
        for (int frame = 1; frame <= 250; frame++)
        {
            field.Step();
            foreach (MonsterGroupData group in field.Groups.ToArray())
            {
                if (seen.Add(group.Id))
                    born.Add(frame);
                else if (areKilled && !group.IsDead)
                    field.Kill(group);
            }
        }
        Assert.Equal(frames, string.Join(' ', born));
    }

    [Theory]
    // Every second death, twice; without the repetition once.
    [InlineData("5000,2000,1000", 4, 2)]
    [InlineData("5000,2000", 4, 1)]
    [InlineData("3000,1000", 2, 1)]
    [InlineData("3000,1000,1000,2000,5000,3000", 2, 2)]
    [InlineData("3000,2000", 4, 0)]
    public void AfterDeaths(string condition, int deaths, int groups)
    {
        using var field = new MonsterField(Row(Id, (2, condition), (10, "2000,0,0,0")) + "\n" + Row(901, (10, "1000,0,0,0;1000,0,0,0;1000,0,0,0;1000,0,0,0")));
        field.Spawner.AddMonsterGroup([Id]);
        MonsterGroupData victims = field.Spawn(901);
        foreach (RoleData monster in victims.Leaders.Take(deaths).ToArray())
            field.Kill(monster);
        Assert.Equal(groups, field.Groups.Count(group => group.GroupConfigId == Id));
    }

    [Fact]
    public void ATroopComesNearOrDies()
    {
        using var field = new MonsterField(
            Row(Id, (2, "4000,5000")) + "\n" + Row(901, (2, "9000,1000,100000")) + "\n" + Row(902, (2, "2000,1000")));
        TroopData near = field.Troop(1, 29.5);
        TroopData far = field.Troop(2, 50);
        field.Spawner.AddMonsterGroup([Id, 901, 902]);
        field.Step(10);
        Assert.Empty(field.Groups);
        near.Position = new fix3(29, 0, 20);
        field.Step(10);
        Assert.Equal(Id, Assert.Single(field.Groups).GroupConfigId);
        field.Kill(far.Heroes[0], near.Heroes[0]);
        Assert.Equal([Id, 901, 902], field.Groups.Select(group => group.GroupConfigId));
    }

    /// <summary>A sub-group has ended when its last group is dead and none of it is still to come.</summary>
    [Fact]
    public void AfterTheEndOfASubGroup()
    {
        using var field = new MonsterField(string.Join('\n',
            Row(Id, (1, "4")), Row(Id, (1, "4"), (2, "6000,3000,1000,0")), Row(901, (2, "8000,4000,2000,1000,1000"), (3, "30000,10000"))));
        field.Spawner.AddMonsterGroup([901, Id]);
        field.Kill(field.Groups[0]);
        field.Step(30);
        field.Kill(field.Groups[^1]);
        field.Step(10);
        Assert.DoesNotContain(field.Groups, group => group.GroupConfigId == 901);
        field.Step(10);
        Assert.Equal(new fix3(20, 0, 20), field.Groups.Single(group => group.GroupConfigId == 901).Position);
    }

    [Fact]
    public void AnUnknownGroupEndsTheList()
    {
        using var field = new MonsterField(Row(Id) + "\n" + Row(902));
        field.Spawner.AddMonsterGroup([Id, -1, 902]);
        Assert.Single(field.Groups);
        Assert.Equal("Error 找不到怪物组配置 -1", Assert.Single(field.Game.Complaints));
    }
}

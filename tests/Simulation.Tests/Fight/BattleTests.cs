using System.Diagnostics;
using System.Globalization;

namespace Ombrel.Simulation.Tests.Fight;

public class BattleTests
{
    private const string StatesFile = "OMBREL_BATTLE_STATES";
    private const int Frames = 250;

    [Fact]
    public void TwoTroopsMeetFightToTheEndAndTheWinnerFallsIn()
    {
        using var field = new FightField();
        (TroopData strong, TroopData weak) = SendAtEachOther(field);

        bool hasLeftFormation = false;
        var targets = new HashSet<RoleData>();
        for (int i = 0; i < Frames && !weak.IsDead; i++)
        {
            field.Step();
            foreach (SoldierData soldier in strong.Soldiers)
            {
                hasLeftFormation |= strong.IsAttacking && Gap(strong, soldier) > 1;
                if (soldier.Target is { } target)
                    targets.Add(target);
            }
        }
        Assert.True(weak.IsDead);
        Assert.True(hasLeftFormation);
        Assert.True(targets.Count >= 4, "Everybody fought the same few");
        Assert.InRange(strong.Soldiers.Count, 1, 12);

        field.Troops.Move(strong, TroopField.At(20, 20), null);
        field.Step(80);
        Assert.False(strong.IsAttacking);
        Assert.All(strong.GetAllRoles(), role => Assert.True(Gap(strong, role) < 0.5, $"{role.Id}: {Gap(strong, role)}"));
        Assert.Empty(field.Game.Complaints);
    }

    [Fact]
    public void TheSameSeedGivesTheSameBattleInEveryFrame()
    {
        List<string> first = Play();
        // Started by the test below: what this process played is wanted.
        if (Environment.GetEnvironmentVariable(StatesFile) is { } file)
            File.WriteAllLines(file, first);
        AssertSame(first, Play());
    }

    [Fact]
    public void AnotherProcessPlaysTheSameBattle()
    {
        string file = Path.GetTempFileName();
        string me = Path.Combine(AppContext.BaseDirectory, typeof(BattleTests).Assembly.GetName().Name!);
        var start = new ProcessStartInfo(me, ["-method", $"{typeof(BattleTests)}.{nameof(TheSameSeedGivesTheSameBattleInEveryFrame)}"])
        {
            RedirectStandardOutput = true,
            Environment = { [StatesFile] = file },
        };
        using (Process other = Process.Start(start)!)
        {
            other.StandardOutput.ReadToEnd();
            other.WaitForExit();
        }
        string[] theirs = File.ReadAllLines(file);
        File.Delete(file);
        AssertSame(Play(), theirs);
    }

    [Theory]
    [InlineData("999|1|1", "Error Skill: the row 999 has 3 cells instead of 80")]
    [InlineData("", "Error 找不到技能配置:999")]
    public void WithoutTheRowOfAnAttackTheOthersFightOn(string row, string complaint)
    {
        using var field = new FightField(999, row);
        TroopData troop = field.Troop(1, 20, 5);
        TroopData enemy = field.Troop(2, 26, 5);
        field.Step(60);

        Assert.Equal(complaint, Assert.Single(field.Game.Complaints));
        Assert.All(troop.Soldiers, soldier => Assert.Null(soldier.AttackData));
        Assert.Contains(enemy.GetAllRoles(), role => role.Hp < role.MaxHp);
    }

    private static (TroopData Strong, TroopData Weak) SendAtEachOther(FightField field)
    {
        TroopData strong = field.Troop(1, 10, 12);
        TroopData weak = field.Troop(2, 45, 6);
        Assert.True(field.Troops.Move(strong, TroopField.At(30, 20), null));
        Assert.True(field.Troops.Move(weak, TroopField.At(30, 20), null));
        return (strong, weak);
    }

    /// <summary>A line for each frame: the draws so far, and where and how everybody is.</summary>
    private static List<string> Play()
    {
        using var field = new FightField(SkillRow.Attack(FightField.SoldierAttack, (11, "800,1200")));
        SendAtEachOther(field);
        var states = new List<string>();
        for (int i = 0; i < Frames; i++)
        {
            field.Step();
            IEnumerable<string> units = field.Troops.Manager.Troops.SelectMany(troop => troop.GetAllRoles()).Select(role =>
                string.Create(CultureInfo.InvariantCulture, $"{role.Id}:{role.Position.x.RawValue},{role.Position.z.RawValue},{role.Hp.RawValue},{role.Target?.Id}"));
            states.Add($"{field.Game.Facade.LogicFrame.CallRandomTimes} {string.Join(' ', units)}");
        }
        return states;
    }

    private static void AssertSame(IReadOnlyList<string> expected, IReadOnlyList<string> actual)
    {
        Assert.Equal(expected.Count, actual.Count);
        for (int i = 0; i < expected.Count; i++)
            Assert.True(expected[i] == actual[i], $"Frame {i}:\n{expected[i]}\n{actual[i]}");
    }

    private static double Gap(TroopData troop, RoleData role) => (role.Position - troop.Position - role.LocalPosition).length;
}

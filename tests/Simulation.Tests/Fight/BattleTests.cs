using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using Ombrel.Simulation.Tests.Troops;

namespace Ombrel.Simulation.Tests.Fight;

public class BattleTests
{
    [Fact]
    public void TwoTroopsFightToTheEnd()
    {
        using var field = new FightField();
        TroopData strong = field.Troop(1, 10, 12);
        TroopData weak = field.Troop(2, 45, 6);
        Assert.True(field.Troops.Move(strong, TroopField.At(30, 20), null));
        Assert.True(field.Troops.Move(weak, TroopField.At(30, 20), null));
        for (int i = 0; i < 1500; i++)
        {
            field.Step();
            if (i % 25 == 0)
                Console.WriteLine($"{i} {strong.Heroes.Count}+{strong.Soldiers.Count} at {strong.Position} att {strong.IsAttacking} | {weak.Heroes.Count}+{weak.Soldiers.Count} at {weak.Position} att {weak.IsAttacking} hp {string.Join(',', weak.GetAllRoles().Select(r => (int)(float)r.Hp))}");
        }
        foreach (string c in field.Game.Complaints.Take(5)) Console.WriteLine(c);
        Assert.Empty(field.Game.Complaints);
    }
}

namespace Ombrel.Simulation.Tests.Troops;

public class TroopMoveTests
{
    private readonly TroopField _field = new();

    [Fact]
    public void ATroopCrossesTheMapInFormationAndStragglersCatchUp()
    {
        TroopData troop = _field.Troop(1, 1, TroopField.At(8, 8), 12);
        SoldierData straggler = troop.Soldiers[5];
        bool? arrived = null;
        Assert.True(_field.Troops.Move(troop, TroopField.At(48, 32), (success, _) => arrived = success));
        Assert.Equal(0.5404, troop.Rotation, 1e-3); // atan(24 / 40)
        straggler.Position = TroopField.At(4, 4);

        _field.Game.Step(5);
        Assert.True(Gap(troop, straggler) > 2);
        _field.Game.Step(60);

        // On the way everybody is less than two frames behind its place.
        Assert.False(troop.IsStatic);
        Assert.All(troop.GetAllRoles(), role => Assert.True(Gap(troop, role) < 0.8, $"{role.Id}: {Gap(troop, role)}"));

        _field.Game.Step(60);
        Assert.True(arrived);
        Assert.Equal(TroopField.At(48, 32), troop.Position);
        Assert.All(troop.GetAllRoles(), role =>
        {
            Assert.True(Gap(troop, role) < 0.4, $"{role.Id}: {Gap(troop, role)}"); // the last step of the troop
            Assert.Equal(troop.Rotation, role.Rotation);
            Assert.True(role.IsStatic);
        });
    }

    [Fact]
    public void AStunnedTroopRefusesToMove()
    {
        TroopData troop = _field.Troop(1, 1, TroopField.At(10, 20), 1);
        _field.Groups.Stun(troop, true);

        Assert.False(_field.Troops.Move(troop, fix.Zero));
        _field.Groups.Stun(troop, false);
        Assert.True(_field.Troops.Move(troop, fix.Zero));
    }

    // The formation's reaches: 10 to find a target, 4 to attack it (and 4 of its own), 15 to give up.
    [Fact]
    public void ATroopChasesItsTargetIntoReachAndFights()
    {
        TroopData troop = _field.Troop(1, 1, TroopField.At(10, 20), 2);
        TroopData enemy = _field.Troop(2, 2, TroopField.At(23, 20), 2);
        enemy.IsControlByAI = true;

        _field.Game.Step();
        Assert.Equal(enemy, troop.Target);
        Assert.True(troop.IsChasingTarget);
        Assert.Equal(1, _field.Game.Get<CSCommon.TroopsAI.TroopsAIProxy>().Manager.GetAttackerCount(enemy));

        _field.Game.Step(20);
        Assert.True(troop.IsAttacking);
        Assert.True(troop.IsFightState);
        Assert.False(troop.IsChasingTarget);

        // Leaving the fight: still in the fight state for two seconds.
        _field.Stage.Time = 10;
        enemy.IsStealth = true;
        _field.Troops.ExitFightState(troop);
        _field.Troops.ChangeTroopTarget(troop, null);
        _field.Troops.FightStateCheck(troop);
        Assert.False(troop.IsAttacking);
        _field.Stage.Time = 12;
        _field.Troops.FightStateCheck(troop);
        Assert.True(troop.IsFightState);
        _field.Stage.Time += fix.Epsilon;
        _field.Troops.FightStateCheck(troop);
        Assert.False(troop.IsFightState);
    }

    private static double Gap(TroopData troop, RoleData role) => (troop.Position + role.LocalPosition - role.Position).length;
}

namespace Ombrel.Simulation.Tests.Motion;

internal sealed class TestGroup : GroupData
{
    private readonly fix _pickUpRadius;
    private readonly fix _hurtRadius;

    public TestGroup(uint id, fix x, fix pickUpRadius, fix hurtRadius)
    {
        Id = id;
        _pickUpRadius = pickUpRadius;
        _hurtRadius = hurtRadius;
        Position = new fix3(x, 0, 10);
    }

    public override int Type => TypeEnum.Troop;
    public override RoleData? MainLeader => null;
    public override fix AttackRadius => 0;
    public override fix AttackDiameter => 0;
    public override fix ExitFightRadius => 0;
    public override fix HurtRadius => _hurtRadius;
    public override fix PickUpRadius => _pickUpRadius;
    public override fix PickUpDiameter => _pickUpRadius * 2;
    public override fix PickUpRadiusSq => _pickUpRadius * _pickUpRadius;
    public override fix ChaseRadius => 0;
    public override bool IsDead => false;
    public override fix Speed => 0;
    public override fix Radius => 0;
    public override fix ColliderRadius => 0;
    public override bool DisabledCollision => false;

    public override void ChangeSpeed(fix scale)
    {
    }
}

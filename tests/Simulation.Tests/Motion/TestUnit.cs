namespace Ombrel.Simulation.Tests.Motion;

internal sealed class TestUnit : RoleData
{
    public TestUnit(uint id, fix x, fix z, fix colliderRadius, fix width = default) : base(TypeEnum.Soldier)
    {
        Id = id;
        Attribute = new Properties();
        Model.DefaultHeight = 0;
        Model.DefaultWidth = width;
        Model.DefaultColliderRadius = colliderRadius;
        Model.ScaleModel(1);
        Position = new fix3(x, 0, z);
    }
}

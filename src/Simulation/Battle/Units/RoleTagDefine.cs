namespace CSCommon.Role.Data;

/// <summary>The tags that mark special units.</summary>
public static class RoleTagDefine
{
    public const byte FlyUnit = 18;
    public const byte SummonedUnit = 99;
    public const byte ControlMonster = 100;
    public const byte BurnMonster = 101;
    public const byte DotMonster = 102;
    public const byte ImmunityTrajectoryMonster = 103;

    public static readonly TagData SummonedUnitTag = new([SummonedUnit]);
}

using CSCommon.Role.Data;

namespace CSCommon.Fight;

public static class FightMath
{
    /// <summary>A target at the very distance plus its radius is in range.</summary>
    public static bool IsOutOfRange(fix3 attackPoint, RoleData? target, fix distance)
    {
        if (target == null)
            return true;
        fix reach = distance + target.Radius;
        return reach * reach < (attackPoint - target.Position).lengthSquared;
    }
}

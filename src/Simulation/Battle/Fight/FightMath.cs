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

    /// <summary>The angle from one point to another: 0 is along x, a quarter turn along z.</summary>
    public static fix GetRotation(fix3 start, fix3 targetPoint) => fix.FastAtan2(targetPoint.z - start.z, targetPoint.x - start.x);
}

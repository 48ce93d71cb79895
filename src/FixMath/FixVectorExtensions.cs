/*
 * Converts vectors between fixed point and floating point, and limits fixed-point vectors by
 * component. A float keeps 24 significant bits, so a round trip can change a value.
 */
using System.Numerics;

public static class FixVectorExtensions
{
    public static Vector2 ToFloatVec(this in fix2 v) => new(v.x, v.y);

    public static Vector3 ToFloatVec(this in fix3 v) => new(v.x, v.y, v.z);

    public static Vector4 ToFloatVec(this in fix4 v) => new(v.x, v.y, v.z, v.w);

    public static fix2 ToFixVec(this in Vector2 v) => new(v.X, v.Y);

    public static fix3 ToFixVec(this in Vector3 v) => new(v.X, v.Y, v.Z);

    public static fix4 ToFixVec(this in Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>Keeps each component from going past <paramref name="max"/> in the direction that it points.</summary>
    public static fix2 LimitDirection(this in fix2 v, fix2 max) =>
        new(LimitDirection(v.x, max.x), LimitDirection(v.y, max.y));

    public static fix3 LimitDirection(this in fix3 v, fix3 max) =>
        new(LimitDirection(v.x, max.x), LimitDirection(v.y, max.y), LimitDirection(v.z, max.z));

    /// <summary>
    /// An upper limit lets the smaller value win, hence Min.
    /// </summary>
    public static fix2 MaxLimit(this in fix2 v, fix2 max) => fix2.Min(v, max);

    public static fix3 MaxLimit(this in fix3 v, fix3 max) => fix3.Min(v, max);

    public static fix2 MinLimit(this in fix2 v, fix2 min) => fix2.Max(v, min);

    public static fix3 MinLimit(this in fix3 v, fix3 min) => fix3.Max(v, min);

    /// <summary>
    /// The sign of max picks the side: for max -3, -5 becomes -3 and 2 stays. Zero takes the second
    /// branch, so negative values become 0 and positive ones pass.
    /// </summary>
    private static fix LimitDirection(fix value, fix max) =>
        max > fix.Zero ? (value < max ? value : max) : (value > max ? value : max);
}

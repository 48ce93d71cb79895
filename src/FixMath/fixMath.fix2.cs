/*
 * Applies the scalar functions to two-component vectors and adds the measures that need both
 * components together. The component-wise functions call the scalar overloads of the same name, so
 * a change to a scalar function carries over to them. The geometric ones rest on dot: lengthsq is
 * a vector's dot with itself, and length, distance and the normalizing functions build on that.
 * Nothing is stored between calls. Unit length, where a formula needs it, is left to the caller.
 */
using Fix = fix;

// The functions over two components.
public static partial class fixMath
{
    public static fix2 min(fix2 x, fix2 y) => new(min(x.x, y.x), min(x.y, y.y));
    public static fix2 max(fix2 x, fix2 y) => new(max(x.x, y.x), max(x.y, y.y));
    /// <summary>
    /// As in the scalar form, the lower bound is applied last and wins in a component whose bounds
    /// are crossed.
    /// </summary>
    public static fix2 clamp(fix2 x, fix2 a, fix2 b) => max(a, min(x, b));
    public static fix2 saturate(fix2 x) => new(saturate(x.x), saturate(x.y));
    public static fix2 abs(fix2 x) => new(abs(x.x), abs(x.y));
    public static fix2 sign(fix2 x) => new(sign(x.x), sign(x.y));
    public static fix2 floor(fix2 x) => new(floor(x.x), floor(x.y));
    public static fix2 ceil(fix2 x) => new(ceil(x.x), ceil(x.y));
    public static fix2 round(fix2 x) => new(round(x.x), round(x.y));
    public static fix2 frac(fix2 x) => new(frac(x.x), frac(x.y));
    public static fix2 rcp(fix2 x) => new(rcp(x.x), rcp(x.y));
    public static fix2 sqrt(fix2 x) => new(sqrt(x.x), sqrt(x.y));
    public static fix2 rsqrt(fix2 x) => new(rsqrt(x.x), rsqrt(x.y));
    public static fix2 exp(fix2 x) => new(exp(x.x), exp(x.y));
    public static fix2 exp2(fix2 x) => new(exp2(x.x), exp2(x.y));
    public static fix2 exp10(fix2 x) => new(exp10(x.x), exp10(x.y));
    public static fix2 sin(fix2 x) => new(sin(x.x), sin(x.y));
    public static fix2 cos(fix2 x) => new(cos(x.x), cos(x.y));
    public static fix2 tan(fix2 x) => new(tan(x.x), tan(x.y));
    public static fix2 atan(fix2 x) => new(atan(x.x), atan(x.y));
    public static fix2 acos(fix2 x) => new(acos(x.x), acos(x.y));
    public static fix2 radians(fix2 x) => new(radians(x.x), radians(x.y));
    public static fix2 degrees(fix2 x) => new(degrees(x.x), degrees(x.y));
    public static fix2 fmod(fix2 x, fix2 y) => new(fmod(x.x, y.x), fmod(x.y, y.y));
    public static fix2 pow(fix2 x, fix2 y) => new(pow(x.x, y.x), pow(x.y, y.y));
    public static void sincos(fix2 x, out fix2 s, out fix2 c) => (s, c) = (sin(x), cos(x));

    public static fix2 lerp(fix2 x, fix2 y, fix s) => x + s * (y - x);
    /// <summary>
    /// Each component has its own amount: from (0, 0) to (10, 10) with (0.5, 0.25) gives (5, 2.5).
    /// </summary>
    public static fix2 lerp(fix2 x, fix2 y, fix2 s) => x + s * (y - x);
    /// <summary>
    /// A single component with equal bounds is enough to bring a zero divisor.
    /// </summary>
    public static fix2 unlerp(fix2 a, fix2 b, fix2 x) => (x - a) / (b - a);
    public static fix2 remap(fix2 a, fix2 b, fix2 c, fix2 d, fix2 x) => c + unlerp(a, b, x) * (d - c);
    public static fix2 mad(fix2 a, fix2 b, fix2 c) => a * b + c;
    public static fix2 smoothstep(fix2 a, fix2 b, fix2 x) =>
        new(smoothstep(a.x, b.x, x.x), smoothstep(a.y, b.y, x.y));
    /// <summary>
    /// One flag picks a whole vector; components are not mixed.
    /// </summary>
    public static fix2 select(fix2 a, fix2 b, bool c) => c ? b : a;

    public static fix dot(fix2 x, fix2 y) => x.x * y.x + x.y * y.y;
    public static fix lengthsq(fix2 x) => dot(x, x);
    /// <summary>
    /// The squares are formed in fixed point before the root. A component of 2^-17 squares to
    /// 2^-34, less than the smallest step of 2^-32, so very short vectors can measure zero.
    /// </summary>
    public static fix length(fix2 x) => Fix.Sqrt(lengthsq(x));
    public static fix distance(fix2 x, fix2 y) => length(y - x);
    public static fix distancesq(fix2 x, fix2 y) => lengthsq(y - x);
    /// <summary>
    /// A zero length reaches the division, so use normalizesafe where the vector may be zero.
    /// </summary>
    public static fix2 normalize(fix2 x) => Fix.One / length(x) * x;

    /// <summary>The default for a vector without length.</summary>
    public static fix2 normalizesafe(fix2 x, fix2 defaultvalue = default)
    {
        fix squared = lengthsq(x);
        return squared > FLT_MIN_NORMAL ? x * (Fix.One / Fix.Sqrt(squared)) : defaultvalue;
    }

    /// <summary>
    /// Correct only for n of unit length: i = (1, -1) and n = (0, 1) have the dot product -1, which
    /// gives (1, 1).
    /// </summary>
    public static fix2 reflect(fix2 i, fix2 n) => i - Fix.Two * n * dot(i, n);

    /// <summary>Zero where nothing passes through.</summary>
    public static fix2 refract(fix2 i, fix2 n, fix eta)
    {
        fix ni = dot(n, i);
        // The squared cosine of the outgoing angle, for i and n of unit length. Below zero no such
        // angle exists, and testing it first keeps a negative number out of the root.
        fix k = Fix.One - eta * eta * (Fix.One - ni * ni);
        return k < Fix.Zero ? default : eta * i - (eta * ni + Fix.Sqrt(k)) * n;
    }

    /// <summary>
    /// A dot product of exactly zero counts as facing away and returns -n.
    /// </summary>
    public static fix2 faceforward(fix2 n, fix2 i, fix2 ng) => dot(ng, i) < Fix.Zero ? n : -n;

    public static fix cmin(fix2 x) => min(x.x, x.y);
    public static fix cmax(fix2 x) => max(x.x, x.y);
    public static fix csum(fix2 x) => x.x + x.y;
    public static bool any(fix2 x) => x.x != Fix.Zero || x.y != Fix.Zero;
    public static bool all(fix2 x) => x.x != Fix.Zero && x.y != Fix.Zero;
}

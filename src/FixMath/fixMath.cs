// The constructor functions hide the types of the same name in expressions.
using Fix = fix;
using Fix3 = fix3;

/// <summary>
/// Shader-style functions over fixed-point numbers and vectors. Vectors are treated component by component with the
/// bits of the scalar form, and measured in all dimensions, unlike the ground-plane members of <see cref="fix3"/>.
/// </summary>
public static partial class fixMath
{
    public const double E_DBL = 2.718281828459045;
    public const double LOG2E_DBL = 1.4426950408889634;
    public const double LOG10E_DBL = 0.4342944819032518;
    public const double LN2_DBL = 0.6931471805599453;
    public const double LN10_DBL = 2.302585092994046;
    public const double PI_DBL = 3.141592653589793;
    public const double SQRT2_DBL = 1.4142135623730951;

    /// <summary>
    /// The raw form has 32 fraction bits, so this is pi / 180 * 2^32 cut to a whole number:
    /// 74961320 / 2^32 is about 0.0174532925.
    /// </summary>
    private const long RADIANS_FACTOR = 0x477D1A8;

    /// <summary>Slightly more than 180 / pi, on every client.</summary>
    private const long DEGREES_FACTOR = 0x394BB84000;

    /// <summary>
    /// These constants are given as raw bits with 32 of them after the point, so no floating-point
    /// conversion takes part. 0x2B7E15162 / 2^32 is about 2.7182818.
    /// </summary>
    public static fix E => Fix.FromRaw(0x2B7E15162);
    public static fix LOG2E => Fix.FromRaw(0x171547652);
    public static fix LOG10E => Fix.FromRaw(0x6F2DEC54);
    public static fix LN2 => Fix.FromRaw(0xB17217F7);
    public static fix LN10 => Fix.FromRaw(0x24D763776);
    public static fix PI => Fix.Pi;
    public static fix SQRT2 => Fix.FromRaw(0x16A09E667);
    /// <summary>
    /// Zero takes the place of a smallest normal number. The normalizesafe functions test for a
    /// squared length greater than this, so any positive raw value, however small, still counts as
    /// a length.
    /// </summary>
    public static fix FLT_MIN_NORMAL => Fix.Zero;

    public static fix fix(int value) => value;
    public static fix fix(float value) => value;
    public static fix fix(double value) => value;

    public static fix2 fix2(fix v) => new(v);
    public static fix2 fix2(fix x, fix y) => new(x, y);
    public static fix2 fix2(int x, int y) => new(x, y);

    public static fix3 fix3(fix v) => new(v);
    public static fix3 fix3(fix x, fix y, fix z) => new(x, y, z);
    public static fix3 fix3(int x, int y, int z) => new(x, y, z);
    public static fix3 fix3(fix2 xy, fix z) => new(xy, z);
    public static fix3 fix3(fix x, fix2 yz) => new(x, yz);
    public static fix3 fix3(fix2 xy, int z) => new(xy, z);
    public static fix3 fix3(int x, fix2 yz) => new(x, yz);

    public static fix4 fix4(fix v) => new(v);
    public static fix4 fix4(fix x, fix y, fix z, fix w) => new(x, y, z, w);
    public static fix4 fix4(int x, int y, int z, int w) => new(x, y, z, w);

    public static fix3 up() => Fix3.up;

    public static fix min(fix x, fix y) => x < y ? x : y;
    public static fix max(fix x, fix y) => y < x ? x : y;
    public static fix Min(fix a, fix b) => min(a, b);
    public static fix Max(fix a, fix b) => max(a, b);

    /// <summary>The upper bound first, then the lower: with both the wrong way round the result is <paramref name="a"/>.</summary>
    public static fix clamp(fix x, fix a, fix b) => max(a, min(x, b));

    /// <summary>
    /// Both ends are included: a value of one or more gives exactly one, and anything below zero
    /// gives zero.
    /// </summary>
    public static fix saturate(fix x) => x < Fix.Zero ? Fix.Zero : x >= Fix.One ? Fix.One : x;
    public static fix abs(fix x) => Fix.Abs(x);
    public static fix sign(fix x) => Fix.Sign(x);
    public static fix floor(fix x) => Fix.Floor(x);
    public static fix ceil(fix x) => Fix.Ceiling(x);
    public static fix round(fix x) => Fix.Round(x);
    /// <summary>
    /// Measured from the floor, so the result is not negative for negative input: frac(-1.25) is
    /// -1.25 - (-2) = 0.75.
    /// </summary>
    public static fix frac(fix x) => x - Fix.Floor(x);
    public static fix fmod(fix x, fix y) => x % y;
    /// <summary>
    /// Zero is not caught here and goes straight into the division of fix; the same holds for
    /// rsqrt.
    /// </summary>
    public static fix rcp(fix x) => Fix.One / x;
    public static fix sqrt(fix x) => Fix.Sqrt(x);
    public static fix rsqrt(fix x) => Fix.One / Fix.Sqrt(x);
    public static fix pow(fix x, fix y) => Fix.Pow(x, y);
    public static fix exp(fix x) => Fix.Pow(E, x);
    public static fix exp2(fix x) => Fix.Pow(Fix.Two, x);
    public static fix exp10(fix x) => Fix.Pow(10, x);
    public static fix pow2(fix x) => Fix.Pow2(x);
    public static fix log2(fix x) => Fix.Log2(x);
    public static fix log(fix x) => Fix.Ln(x);

    public static int roundToInt(fix v) => Fix.RoundToInt(v);
    public static int floorToInt(fix v) => Fix.FloorToInt(v);
    public static int ceilToInt(fix v) => Fix.CeilingToInt(v);

    public static fix sin(fix x) => Fix.Sin(x);
    public static fix cos(fix x) => Fix.Cos(x);
    public static fix tan(fix x) => Fix.Tan(x);
    public static fix atan(fix x) => Fix.Atan(x);
    public static fix atan2(fix y, fix x) => Fix.Atan2(y, x);
    public static fix acos(fix x) => Fix.Acos(x);
    public static void sincos(fix x, out fix s, out fix c) => (s, c) = (sin(x), cos(x));
    /// <summary>
    /// The factor is cut down, so radians(180) has the raw value 180 * 74961320 = 13493037600,
    /// about 104 units below pi.
    /// </summary>
    public static fix radians(fix x) => x * Fix.FromRaw(RADIANS_FACTOR);
    /// <summary>
    /// The factor is about 57.2957802, so degrees of pi comes out near 180.000002. A trip through
    /// radians and back need not return the same bits.
    /// </summary>
    public static fix degrees(fix x) => x * Fix.FromRaw(DEGREES_FACTOR);

    /// <summary>
    /// The amount is not limited: lerp(2, 6, 0.25) is 3, and an amount of 2 goes on to 10.
    /// </summary>
    public static fix lerp(fix x, fix y, fix s) => x + s * (y - x);
    /// <summary>
    /// The inverse of lerp, also without limits: unlerp(2, 10, 4) is 2 / 8 = 0.25. Equal bounds
    /// make the divisor zero.
    /// </summary>
    public static fix unlerp(fix a, fix b, fix x) => (x - a) / (b - a);
    /// <summary>
    /// The value comes last, after the source range a to b and the target range c to d: remap(0,
    /// 10, 100, 200, 2.5) is 100 + 0.25 * 100 = 125.
    /// </summary>
    public static fix remap(fix a, fix b, fix c, fix d, fix x) => c + unlerp(a, b, x) * (d - c);
    public static fix mad(fix a, fix b, fix c) => a * b + c;

    public static fix smoothstep(fix a, fix b, fix x)
    {
        // Saturating first keeps the cubic between zero and one outside the bounds. With t = 0.25
        // the result is 0.0625 * 2.5 = 0.15625.
        fix t = saturate(unlerp(a, b, x));
        return t * t * (Fix.Three - Fix.Two * t);
    }

    /// <summary>
    /// The value for true comes second, the reverse of the conditional operator's order.
    /// </summary>
    public static fix select(fix a, fix b, bool c) => c ? b : a;
    /// <summary>
    /// The threshold comes first, and a value equal to it already counts as one.
    /// </summary>
    public static fix step(fix y, fix x) => x >= y ? Fix.One : Fix.Zero;

    public static fix dot(fix x, fix y) => x * y;
    public static fix length(fix x) => Fix.Abs(x);
    public static fix lengthsq(fix x) => x * x;
    public static fix distance(fix x, fix y) => Fix.Abs(y - x);
    public static fix distancesq(fix x, fix y) => (y - x) * (y - x);

    public static fix3 cross(fix3 x, fix3 y) => Fix3.Cross(x, y);
}

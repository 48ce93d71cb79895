/*
 * Carries the scalar functions over to three components and measures vectors in full space. The
 * height y counts in dot, and through it in lengthsq, length, distance and the normalizing
 * functions, so their results can differ from those of the members of fix3 itself. Component-wise
 * functions go through the scalar overloads, while blends such as lerp and remap use the operators
 * of fix3. No state is kept, so calls may come in any order.
 */
using Fix = fix;

// The functions over three components.
public static partial class fixMath
{
    public static fix3 min(fix3 x, fix3 y) => new(min(x.x, y.x), min(x.y, y.y), min(x.z, y.z));
    public static fix3 max(fix3 x, fix3 y) => new(max(x.x, y.x), max(x.y, y.y), max(x.z, y.z));
    /// <summary>
    /// The upper limit is applied before the lower one, so in a component where a exceeds b the
    /// result is a.
    /// </summary>
    public static fix3 clamp(fix3 x, fix3 a, fix3 b) => max(a, min(x, b));
    public static fix3 saturate(fix3 x) => new(saturate(x.x), saturate(x.y), saturate(x.z));
    public static fix3 abs(fix3 x) => new(abs(x.x), abs(x.y), abs(x.z));
    public static fix3 sign(fix3 x) => new(sign(x.x), sign(x.y), sign(x.z));
    public static fix3 floor(fix3 x) => new(floor(x.x), floor(x.y), floor(x.z));
    public static fix3 ceil(fix3 x) => new(ceil(x.x), ceil(x.y), ceil(x.z));
    public static fix3 round(fix3 x) => new(round(x.x), round(x.y), round(x.z));
    public static fix3 frac(fix3 x) => new(frac(x.x), frac(x.y), frac(x.z));
    public static fix3 rcp(fix3 x) => new(rcp(x.x), rcp(x.y), rcp(x.z));
    public static fix3 sqrt(fix3 x) => new(sqrt(x.x), sqrt(x.y), sqrt(x.z));
    public static fix3 rsqrt(fix3 x) => new(rsqrt(x.x), rsqrt(x.y), rsqrt(x.z));
    public static fix3 exp(fix3 x) => new(exp(x.x), exp(x.y), exp(x.z));
    public static fix3 exp2(fix3 x) => new(exp2(x.x), exp2(x.y), exp2(x.z));
    public static fix3 exp10(fix3 x) => new(exp10(x.x), exp10(x.y), exp10(x.z));
    public static fix3 sin(fix3 x) => new(sin(x.x), sin(x.y), sin(x.z));
    public static fix3 cos(fix3 x) => new(cos(x.x), cos(x.y), cos(x.z));
    public static fix3 tan(fix3 x) => new(tan(x.x), tan(x.y), tan(x.z));
    public static fix3 atan(fix3 x) => new(atan(x.x), atan(x.y), atan(x.z));
    public static fix3 acos(fix3 x) => new(acos(x.x), acos(x.y), acos(x.z));
    public static fix3 radians(fix3 x) => new(radians(x.x), radians(x.y), radians(x.z));
    public static fix3 degrees(fix3 x) => new(degrees(x.x), degrees(x.y), degrees(x.z));
    public static fix3 fmod(fix3 x, fix3 y) => new(fmod(x.x, y.x), fmod(x.y, y.y), fmod(x.z, y.z));
    public static fix3 pow(fix3 x, fix3 y) => new(pow(x.x, y.x), pow(x.y, y.y), pow(x.z, y.z));
    public static void sincos(fix3 x, out fix3 s, out fix3 c) => (s, c) = (sin(x), cos(x));

    public static fix3 lerp(fix3 x, fix3 y, fix s) => x + s * (y - x);
    public static fix3 lerp(fix3 x, fix3 y, fix3 s) => x + s * (y - x);
    /// <summary>
    /// Each axis is measured against its own range, and a range of no width on any one axis divides
    /// by zero.
    /// </summary>
    public static fix3 unlerp(fix3 a, fix3 b, fix3 x) => (x - a) / (b - a);
    public static fix3 remap(fix3 a, fix3 b, fix3 c, fix3 d, fix3 x) => c + unlerp(a, b, x) * (d - c);
    public static fix3 mad(fix3 a, fix3 b, fix3 c) => a * b + c;
    /// <summary>
    /// Each axis gets its own bounds and its own saturation, so one axis can already be at one
    /// while another is still rising.
    /// </summary>
    public static fix3 smoothstep(fix3 a, fix3 b, fix3 x) =>
        new(smoothstep(a.x, b.x, x.x), smoothstep(a.y, b.y, x.y), smoothstep(a.z, b.z, x.z));
    public static fix3 select(fix3 a, fix3 b, bool c) => c ? b : a;

    /// <summary>
    /// All three products count: (2, 3, 6) with itself is 4 + 9 + 36 = 49, so its length is 7.
    /// </summary>
    public static fix dot(fix3 x, fix3 y) => x.x * y.x + x.y * y.y + x.z * y.z;
    public static fix lengthsq(fix3 x) => dot(x, x);
    public static fix length(fix3 x) => Fix.Sqrt(lengthsq(x));
    public static fix distance(fix3 x, fix3 y) => length(y - x);
    /// <summary>
    /// Leaves out the root, which is enough for comparing distances, provided the limit is squared
    /// as well.
    /// </summary>
    public static fix distancesq(fix3 x, fix3 y) => lengthsq(y - x);
    /// <summary>
    /// The reciprocal of the length is taken first and then multiplied in. It is rounded once and
    /// then scaled, so the result may miss unit length by a few of the last bits.
    /// </summary>
    public static fix3 normalize(fix3 x) => Fix.One / length(x) * x;

    /// <summary>The default for a vector without length.</summary>
    public static fix3 normalizesafe(fix3 x, fix3 defaultvalue = default)
    {
        // The squared length serves both the test and the root. It can be zero for a vector that
        // is not, when its components are too small for their squares to register, and then the
        // default is returned.
        fix squared = lengthsq(x);
        return squared > FLT_MIN_NORMAL ? x * (Fix.One / Fix.Sqrt(squared)) : defaultvalue;
    }

    /// <summary>
    /// The part of i along n is turned round and the rest kept: (1, -1, 2) against (0, 1, 0) gives
    /// (1, 1, 2). An n that is not of unit length scales the correction by its squared length.
    /// </summary>
    public static fix3 reflect(fix3 i, fix3 n) => i - Fix.Two * n * dot(i, n);

    /// <summary>Zero where nothing passes through.</summary>
    public static fix3 refract(fix3 i, fix3 n, fix eta)
    {
        fix ni = dot(n, i);
        // Negative when the ray is wholly reflected. For i = (0.8, -0.6, 0), n = (0, 1, 0) and eta
        // = 1.5, ni is -0.6 and k is 1 - 2.25 * 0.64 = -0.44, so the result is zero.
        fix k = Fix.One - eta * eta * (Fix.One - ni * ni);
        return k < Fix.Zero ? default : eta * i - (eta * ni + Fix.Sqrt(k)) * n;
    }

    /// <summary>
    /// Keeps n when ng points against i, and otherwise turns it round, also when the two are at
    /// right angles.
    /// </summary>
    public static fix3 faceforward(fix3 n, fix3 i, fix3 ng) => dot(ng, i) < Fix.Zero ? n : -n;

    public static fix cmin(fix3 x) => min(min(x.x, x.y), x.z);
    public static fix cmax(fix3 x) => max(max(x.x, x.y), x.z);
    public static fix csum(fix3 x) => x.x + x.y + x.z;
    public static bool any(fix3 x) => x.x != Fix.Zero || x.y != Fix.Zero || x.z != Fix.Zero;
    public static bool all(fix3 x) => x.x != Fix.Zero && x.y != Fix.Zero && x.z != Fix.Zero;
}

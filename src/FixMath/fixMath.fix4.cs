/*
 * Extends the scalar functions to four components, with w treated like the other three. No
 * function here divides by w or gives it a special meaning, so a point carrying w = 1 has that one
 * included in its length, its dot products and its normalization. Component-wise functions call
 * the scalar overloads; the measuring ones are built on dot. The functions hold no state and
 * return new values.
 */
using Fix = fix;

// The functions over four components.
public static partial class fixMath
{
    public static fix4 min(fix4 x, fix4 y) => new(min(x.x, y.x), min(x.y, y.y), min(x.z, y.z), min(x.w, y.w));
    public static fix4 max(fix4 x, fix4 y) => new(max(x.x, y.x), max(x.y, y.y), max(x.z, y.z), max(x.w, y.w));
    /// <summary>
    /// Bounds are taken per component, w included, so a clamp meant for x, y and z needs bounds for
    /// w that leave it alone.
    /// </summary>
    public static fix4 clamp(fix4 x, fix4 a, fix4 b) => max(a, min(x, b));
    public static fix4 saturate(fix4 x) => new(saturate(x.x), saturate(x.y), saturate(x.z), saturate(x.w));
    public static fix4 abs(fix4 x) => new(abs(x.x), abs(x.y), abs(x.z), abs(x.w));
    public static fix4 sign(fix4 x) => new(sign(x.x), sign(x.y), sign(x.z), sign(x.w));
    public static fix4 floor(fix4 x) => new(floor(x.x), floor(x.y), floor(x.z), floor(x.w));
    public static fix4 ceil(fix4 x) => new(ceil(x.x), ceil(x.y), ceil(x.z), ceil(x.w));
    public static fix4 round(fix4 x) => new(round(x.x), round(x.y), round(x.z), round(x.w));
    public static fix4 frac(fix4 x) => new(frac(x.x), frac(x.y), frac(x.z), frac(x.w));
    public static fix4 rcp(fix4 x) => new(rcp(x.x), rcp(x.y), rcp(x.z), rcp(x.w));
    public static fix4 sqrt(fix4 x) => new(sqrt(x.x), sqrt(x.y), sqrt(x.z), sqrt(x.w));
    public static fix4 rsqrt(fix4 x) => new(rsqrt(x.x), rsqrt(x.y), rsqrt(x.z), rsqrt(x.w));
    public static fix4 exp(fix4 x) => new(exp(x.x), exp(x.y), exp(x.z), exp(x.w));
    public static fix4 exp2(fix4 x) => new(exp2(x.x), exp2(x.y), exp2(x.z), exp2(x.w));
    public static fix4 exp10(fix4 x) => new(exp10(x.x), exp10(x.y), exp10(x.z), exp10(x.w));
    public static fix4 sin(fix4 x) => new(sin(x.x), sin(x.y), sin(x.z), sin(x.w));
    public static fix4 cos(fix4 x) => new(cos(x.x), cos(x.y), cos(x.z), cos(x.w));
    public static fix4 tan(fix4 x) => new(tan(x.x), tan(x.y), tan(x.z), tan(x.w));
    public static fix4 atan(fix4 x) => new(atan(x.x), atan(x.y), atan(x.z), atan(x.w));
    public static fix4 acos(fix4 x) => new(acos(x.x), acos(x.y), acos(x.z), acos(x.w));
    public static fix4 radians(fix4 x) => new(radians(x.x), radians(x.y), radians(x.z), radians(x.w));
    public static fix4 degrees(fix4 x) => new(degrees(x.x), degrees(x.y), degrees(x.z), degrees(x.w));
    public static fix4 fmod(fix4 x, fix4 y) => new(fmod(x.x, y.x), fmod(x.y, y.y), fmod(x.z, y.z), fmod(x.w, y.w));
    public static fix4 pow(fix4 x, fix4 y) => new(pow(x.x, y.x), pow(x.y, y.y), pow(x.z, y.z), pow(x.w, y.w));
    public static void sincos(fix4 x, out fix4 s, out fix4 c) => (s, c) = (sin(x), cos(x));

    /// <summary>
    /// The single amount also blends w; between two vectors with w = 1 the difference is zero and w
    /// stays one.
    /// </summary>
    public static fix4 lerp(fix4 x, fix4 y, fix s) => x + s * (y - x);
    public static fix4 lerp(fix4 x, fix4 y, fix4 s) => x + s * (y - x);
    /// <summary>
    /// Component-wise as well: if a and b have the same w, as two points with w = 1 do, that
    /// component divides by zero. remap takes the same path.
    /// </summary>
    public static fix4 unlerp(fix4 a, fix4 b, fix4 x) => (x - a) / (b - a);
    public static fix4 remap(fix4 a, fix4 b, fix4 c, fix4 d, fix4 x) => c + unlerp(a, b, x) * (d - c);
    public static fix4 mad(fix4 a, fix4 b, fix4 c) => a * b + c;
    public static fix4 smoothstep(fix4 a, fix4 b, fix4 x) =>
        new(smoothstep(a.x, b.x, x.x), smoothstep(a.y, b.y, x.y), smoothstep(a.z, b.z, x.z), smoothstep(a.w, b.w, x.w));
    public static fix4 select(fix4 a, fix4 b, bool c) => c ? b : a;

    /// <summary>
    /// The fourth product is included: (1, 2, 2, 4) with itself is 1 + 4 + 4 + 16 = 25, which makes
    /// its length 5.
    /// </summary>
    public static fix dot(fix4 x, fix4 y) => x.x * y.x + x.y * y.y + x.z * y.z + x.w * y.w;
    public static fix lengthsq(fix4 x) => dot(x, x);
    public static fix length(fix4 x) => Fix.Sqrt(lengthsq(x));
    public static fix distance(fix4 x, fix4 y) => length(y - x);
    public static fix distancesq(fix4 x, fix4 y) => lengthsq(y - x);
    /// <summary>
    /// Scales w along with the rest, and hands a length of zero to the division.
    /// </summary>
    public static fix4 normalize(fix4 x) => Fix.One / length(x) * x;

    /// <summary>The default for a vector without length.</summary>
    public static fix4 normalizesafe(fix4 x, fix4 defaultvalue = default)
    {
        // Tested before the root and the division, so a vector of zeros returns the default and
        // never reaches the reciprocal.
        fix squared = lengthsq(x);
        return squared > FLT_MIN_NORMAL ? x * (Fix.One / Fix.Sqrt(squared)) : defaultvalue;
    }

    /// <summary>
    /// Expects n to have unit length over all four components; for a plain direction that means n.w
    /// = 0, which also leaves i.w as it was.
    /// </summary>
    public static fix4 reflect(fix4 i, fix4 n) => i - Fix.Two * n * dot(i, n);

    /// <summary>Zero where nothing passes through.</summary>
    public static fix4 refract(fix4 i, fix4 n, fix eta)
    {
        // n has to point against i, making this negative. With eta = 1 the root of k is then -ni,
        // the factor on n becomes zero and i passes unchanged. With n on the other side the factor
        // is 2 * ni and the result is a reflection.
        fix ni = dot(n, i);
        fix k = Fix.One - eta * eta * (Fix.One - ni * ni);
        return k < Fix.Zero ? default : eta * i - (eta * ni + Fix.Sqrt(k)) * n;
    }

    /// <summary>
    /// Only the sign of the dot product matters, so ng and i need not have unit length.
    /// </summary>
    public static fix4 faceforward(fix4 n, fix4 i, fix4 ng) => dot(ng, i) < Fix.Zero ? n : -n;

    public static fix cmin(fix4 x) => min(min(min(x.x, x.y), x.z), x.w);
    public static fix cmax(fix4 x) => max(max(max(x.x, x.y), x.z), x.w);
    /// <summary>
    /// Summed in two pairs, unlike dot, which adds from the left.
    /// </summary>
    public static fix csum(fix4 x) => x.x + x.y + (x.z + x.w);
    public static bool any(fix4 x) => x.x != Fix.Zero || x.y != Fix.Zero || x.z != Fix.Zero || x.w != Fix.Zero;
    /// <summary>
    /// A direction with w = 0 fails this test whatever its other components are.
    /// </summary>
    public static bool all(fix4 x) => x.x != Fix.Zero && x.y != Fix.Zero && x.z != Fix.Zero && x.w != Fix.Zero;
}

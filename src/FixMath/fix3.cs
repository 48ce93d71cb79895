using System.Numerics;

/// <summary>
/// A logic position or direction: x and z span the ground, y is the height. Lengths, normalised vectors and the
/// fast operations look at the ground only; distances, products and operators use all three components.
/// </summary>
public struct fix3 : IEquatable<fix3>
{
    public fix x;
    public fix y;
    public fix z;

    public fix3(fix x, fix y, fix z)
    {
        this.x = x;
        this.y = y;
        this.z = z;
    }

    public fix3(fix2 xy, fix z) : this(xy.x, xy.y, z)
    {
    }

    public fix3(fix x, fix2 yz) : this(x, yz.x, yz.y)
    {
    }

    public fix3(fix v) : this(v, v, v)
    {
    }

    public static fix3 zero => default;
    public static fix3 one => new(fix.One, fix.One, fix.One);
    public static fix3 right => new(fix.One, fix.Zero, fix.Zero);
    public static fix3 left => new(-fix.One, fix.Zero, fix.Zero);
    public static fix3 up => new(fix.Zero, fix.One, fix.Zero);
    public static fix3 down => new(fix.Zero, -fix.One, fix.Zero);
    public static fix3 forward => new(fix.Zero, fix.Zero, fix.One);
    public static fix3 backward => new(fix.Zero, fix.Zero, -fix.One);

    public fix3 yzx
    {
        readonly get => new(y, z, x);
        set => (y, z, x) = (value.x, value.y, value.z);
    }

    public fix2 xy
    {
        readonly get => new(x, y);
        set => (x, y) = (value.x, value.y);
    }

    public readonly fix lengthSquared => x * x + z * z;

    public readonly fix length => fix.Sqrt(lengthSquared);

    public readonly fix fastLengthSquared => fix.FastAdd(fix.FastMul(x, x), fix.FastMul(z, z));

    public readonly fix3 normalized => Normalize(length);

    /// <summary>Scales the height too, by the length on the ground.</summary>
    public void Normalize()
    {
        fix reciprocal = fix.One / length;
        x *= reciprocal;
        y *= reciprocal;
        z *= reciprocal;
    }

    /// <summary>The direction on the ground for a length that is already known.</summary>
    public readonly fix3 Normalize(fix len)
    {
        if (len == fix.Zero)
            return zero;
        fix reciprocal = fix.One / len;
        return new(x * reciprocal, fix.Zero, z * reciprocal);
    }

    public static fix3 Normalize(fix3 v) => v.normalized;

    public static void Normalize(fix3 v, out fix3 result) => result = v.normalized;

    public static void Add(fix3 a, fix3 b, out fix3 sum) => sum = a + b;

    public static void Subtract(fix3 a, fix3 b, out fix3 difference) => difference = a - b;

    public static void Multiply(fix3 v, fix scale, out fix3 result) => result = v * scale;

    public static void Multiply(fix3 a, fix3 b, out fix3 result) => result = a * b;

    public static void Divide(fix3 v, fix divisor, out fix3 result) => result = v / divisor;

    public static void Negate(fix3 v, out fix3 negated) => negated = -v;

    public static fix Dot(fix3 a, fix3 b) => a.x * b.x + a.y * b.y + a.z * b.z;

    public static void Dot(fix3 a, fix3 b, out fix product) => product = Dot(a, b);

    public static fix3 Cross(fix3 a, fix3 b) =>
        new(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x);

    public static void Cross(fix3 a, fix3 b, out fix3 result) => result = Cross(a, b);

    public static fix DistanceSquared(fix3 a, fix3 b)
    {
        fix3 d = a - b;
        return Dot(d, d);
    }

    public static void DistanceSquared(fix3 a, fix3 b, out fix distanceSquared) => distanceSquared = DistanceSquared(a, b);

    public static fix Distance(fix3 a, fix3 b) => fix.Sqrt(DistanceSquared(a, b));

    public static void Distance(fix3 a, fix3 b, out fix distance) => distance = Distance(a, b);

    public static fix3 Abs(fix3 v) => new(fix.Abs(v.x), fix.Abs(v.y), fix.Abs(v.z));

    public static void Abs(fix3 v, out fix3 result) => result = Abs(v);

    public static fix3 Min(fix3 a, fix3 b) =>
        new(a.x < b.x ? a.x : b.x, a.y < b.y ? a.y : b.y, a.z < b.z ? a.z : b.z);

    public static void Min(fix3 a, fix3 b, out fix3 min) => min = Min(a, b);

    public static fix3 Max(fix3 a, fix3 b) =>
        new(a.x > b.x ? a.x : b.x, a.y > b.y ? a.y : b.y, a.z > b.z ? a.z : b.z);

    public static void Max(fix3 a, fix3 b, out fix3 max) => max = Max(a, b);

    public static fix3 FastAdd(fix3 a, fix3 b) => new(fix.FastAdd(a.x, b.x), fix.Zero, fix.FastAdd(a.z, b.z));

    public static fix3 FastSub(fix3 a, fix3 b) => new(fix.FastSub(a.x, b.x), fix.Zero, fix.FastSub(a.z, b.z));

    public static fix3 FastMul(fix3 v, fix f) => new(fix.FastMul(v.x, f), fix.Zero, fix.FastMul(v.z, f));

    /// <summary>Not clamped: amounts outside 0 to 1 go beyond the ends.</summary>
    public static fix3 Lerp(fix3 start, fix3 end, fix interpolationAmount) =>
        start * (fix.One - interpolationAmount) + end * interpolationAmount;

    public static void Lerp(fix3 start, fix3 end, fix interpolationAmount, out fix3 result) =>
        result = Lerp(start, end, interpolationAmount);

    public static fix3 Hermite(fix3 value1, fix3 tangent1, fix3 value2, fix3 tangent2, fix interpolationAmount)
    {
        fix squared = interpolationAmount * interpolationAmount;
        fix cubed = interpolationAmount * squared;
        fix blend1 = fix.Two * cubed - fix.Three * squared + fix.One;
        fix tangentBlend1 = cubed - fix.Two * squared + interpolationAmount;
        fix blend2 = -fix.Two * cubed + fix.Three * squared;
        fix tangentBlend2 = cubed - squared;
        return value1 * blend1 + value2 * blend2 + tangent1 * tangentBlend1 + tangent2 * tangentBlend2;
    }

    public static void Hermite(fix3 value1, fix3 tangent1, fix3 value2, fix3 tangent2, fix interpolationAmount, out fix3 result) =>
        result = Hermite(value1, tangent1, value2, tangent2, interpolationAmount);

    public static fix3 operator +(fix3 a, fix3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);
    public static fix3 operator -(fix3 a, fix3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static fix3 operator -(fix3 v) => new(-v.x, -v.y, -v.z);
    public static fix3 operator *(fix3 v, fix scale) => new(v.x * scale, v.y * scale, v.z * scale);
    public static fix3 operator *(fix scale, fix3 v) => v * scale;
    public static fix3 operator *(fix3 a, fix3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);

    /// <summary>One rounded reciprocal serves all components.</summary>
    public static fix3 operator /(fix3 v, fix divisor) => v * (fix.One / divisor);

    public static fix3 operator /(fix3 a, fix3 b) => new(a.x / b.x, a.y / b.y, a.z / b.z);
    public static fix3 operator /(fix f, fix3 v) => new(f / v.x, f / v.y, f / v.z);

    public static bool operator ==(fix3 a, fix3 b) => a.x == b.x && a.y == b.y && a.z == b.z;
    public static bool operator !=(fix3 a, fix3 b) => !(a == b);

    public static explicit operator fix2(fix3 v) => new(v.x, v.y);

    public static explicit operator Vector3(fix3 v) => new(v.x, v.y, v.z);

    public static explicit operator fix3(Vector3 v) => new(v.X, v.Y, v.Z);

    public override readonly bool Equals(object? obj) => obj is fix3 other && Equals(other);

    public override readonly int GetHashCode() => x.GetHashCode() + y.GetHashCode() + z.GetHashCode();

    public override readonly string ToString() => $"{{{x}, {y}, {z}}}";

    public readonly bool Equals(fix3 other) => this == other;
}

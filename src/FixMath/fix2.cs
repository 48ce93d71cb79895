using System.Numerics;

/// <summary>A planar vector of fixed-point numbers.</summary>
public struct fix2 : IEquatable<fix2>
{
    public fix x;
    public fix y;

    public fix2(fix x, fix y)
    {
        this.x = x;
        this.y = y;
    }

    public fix2(fix v) : this(v, v)
    {
    }

    public static fix2 zero => default;
    public static fix2 right => new(fix.One, fix.Zero);
    public static fix2 left => new(-fix.One, fix.Zero);
    public static fix2 up => new(fix.Zero, fix.One);
    public static fix2 down => new(fix.Zero, -fix.One);

    public readonly fix lengthSquared => x * x + y * y;

    public readonly fix length => fix.Sqrt(lengthSquared);

    public readonly fix fastLength => fix.Sqrt(fix.FastMul(x, x) + fix.FastMul(y, y));

    public readonly fix2 normalized
    {
        get
        {
            fix length = this.length;
            return length == fix.Zero ? zero : this * (fix.One / length);
        }
    }

    public readonly fix2 fastNormalized
    {
        get
        {
            fix length = fix.Sqrt(fix.FastAdd(fix.FastMul(x, x), fix.FastMul(y, y)));
            if (length == fix.Zero)
                return zero;
            fix reciprocal = fix.One / length;
            return new(fix.FastMul(x, reciprocal), fix.FastMul(y, reciprocal));
        }
    }

    public void Normalize() => this = Normalize(this);

    /// <summary>A vector without length comes back as it is, with an error in the log.</summary>
    public static fix2 Normalize(fix2 v) => v * (fix.One / v.length);

    public static void Normalize(fix2 v, out fix2 result) => result = Normalize(v);

    public static fix2 FromAngle(fix radians) => new(fix.Cos(radians), fix.Sin(radians));

    public static void Add(fix2 a, fix2 b, out fix2 sum) => sum = a + b;

    public static void Subtract(fix2 a, fix2 b, out fix2 difference) => difference = a - b;

    public static void Multiply(fix2 v, fix scale, out fix2 result) => result = v * scale;

    public static void Multiply(fix2 a, fix2 b, out fix2 result) => result = a * b;

    public static void Divide(fix2 v, fix divisor, out fix2 result) => result = v / divisor;

    public static void Negate(fix2 v, out fix2 negated) => negated = -v;

    public static fix Dot(fix2 a, fix2 b) => a.x * b.x + a.y * b.y;

    public static void Dot(fix2 a, fix2 b, out fix product) => product = Dot(a, b);

    public static fix2 Abs(fix2 v) => new(fix.Abs(v.x), fix.Abs(v.y));

    public static void Abs(fix2 v, out fix2 result) => result = Abs(v);

    public static fix2 Min(fix2 a, fix2 b) => new(a.x < b.x ? a.x : b.x, a.y < b.y ? a.y : b.y);

    public static void Min(fix2 a, fix2 b, out fix2 min) => min = Min(a, b);

    public static fix2 Max(fix2 a, fix2 b) => new(a.x > b.x ? a.x : b.x, a.y > b.y ? a.y : b.y);

    public static void Max(fix2 a, fix2 b, out fix2 max) => max = Max(a, b);

    public static fix2 FastAdd(fix2 a, fix2 b) => new(fix.FastAdd(a.x, b.x), fix.FastAdd(a.y, b.y));

    public static fix2 FastSub(fix2 a, fix2 b) => new(fix.FastSub(a.x, b.x), fix.FastSub(a.y, b.y));

    public static fix2 FastMul(fix2 a, fix2 b) => new(fix.FastMul(a.x, b.x), fix.FastMul(a.y, b.y));

    public static fix2 operator +(fix2 a, fix2 b) => new(a.x + b.x, a.y + b.y);
    public static fix2 operator -(fix2 a, fix2 b) => new(a.x - b.x, a.y - b.y);
    public static fix2 operator -(fix2 v) => new(-v.x, -v.y);
    public static fix2 operator *(fix2 v, fix scale) => new(v.x * scale, v.y * scale);
    public static fix2 operator *(fix scale, fix2 v) => v * scale;
    public static fix2 operator *(fix2 a, fix2 b) => new(a.x * b.x, a.y * b.y);

    /// <summary>One rounded reciprocal serves both components.</summary>
    public static fix2 operator /(fix2 v, fix divisor) => v * (fix.One / divisor);

    public static fix2 operator /(fix2 a, fix2 b) => new(a.x / b.x, a.y / b.y);
    public static fix2 operator /(fix f, fix2 v) => new(f / v.x, f / v.y);

    public static bool operator ==(fix2 a, fix2 b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(fix2 a, fix2 b) => !(a == b);

    public static implicit operator fix3(fix2 v) => new(v.x, v.y, fix.Zero);

    public static explicit operator Vector2(fix2 v) => new(v.x, v.y);

    public static explicit operator fix2(Vector2 v) => new(v.X, v.Y);

    public override readonly bool Equals(object? obj) => obj is fix2 other && Equals(other);

    public override readonly int GetHashCode() => x.GetHashCode() + y.GetHashCode();

    public override readonly string ToString() => $"{{{x}, {y}}}";

    public readonly bool Equals(fix2 other) => this == other;
}

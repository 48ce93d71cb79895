/// <summary>A general vector of four fixed-point numbers.</summary>
public struct fix4 : IEquatable<fix4>
{
    public fix x;
    public fix y;
    public fix z;
    public fix w;

    public fix4(fix x, fix y, fix z, fix w)
    {
        this.x = x;
        this.y = y;
        this.z = z;
        this.w = w;
    }

    public fix4(fix v) : this(v, v, v, v)
    {
    }

    public static void Multiply(fix4 a, fix4 b, out fix4 result) => result = a * b;

    public static fix4 operator +(fix4 a, fix4 b) => new(a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w);
    public static fix4 operator -(fix4 a, fix4 b) => new(a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w);
    public static fix4 operator -(fix4 v) => new(-v.x, -v.y, -v.z, -v.w);
    public static fix4 operator *(fix4 v, fix scale) => new(v.x * scale, v.y * scale, v.z * scale, v.w * scale);
    public static fix4 operator *(fix scale, fix4 v) => v * scale;
    public static fix4 operator *(fix4 a, fix4 b) => new(a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w);
    public static fix4 operator /(fix4 a, fix4 b) => new(a.x / b.x, a.y / b.y, a.z / b.z, a.w / b.w);
    public static fix4 operator /(fix f, fix4 v) => new(f / v.x, f / v.y, f / v.z, f / v.w);

    public override readonly bool Equals(object? obj) => obj is fix4 other && Equals(other);

    public override readonly int GetHashCode() =>
        x.GetHashCode() + y.GetHashCode() + z.GetHashCode() + w.GetHashCode();

    public override readonly string ToString() => $"{{{x}, {y}, {z}, {w}}}";

    public readonly bool Equals(fix4 other) => x == other.x && y == other.y && z == other.z && w == other.w;
}

namespace CSCommon.Utilities;

/// <summary>Grid coordinates; all arithmetic wraps.</summary>
public struct Vector2Int(int x, int y) : IEquatable<Vector2Int>
{
    public int x = x;
    public int y = y;

    public static Vector2Int operator -(Vector2Int v) => new(-v.x, -v.y);
    public static Vector2Int operator +(Vector2Int a, Vector2Int b) => new(a.x + b.x, a.y + b.y);
    public static Vector2Int operator -(Vector2Int a, Vector2Int b) => new(a.x - b.x, a.y - b.y);
    public static Vector2Int operator *(Vector2Int a, Vector2Int b) => new(a.x * b.x, a.y * b.y);
    public static Vector2Int operator *(Vector2Int v, int k) => new(v.x * k, v.y * k);
    public static Vector2Int operator *(int k, Vector2Int v) => v * k;
    public static Vector2Int operator /(Vector2Int v, int k) => new(Divide(v.x, k), Divide(v.y, k));

    public static bool operator ==(Vector2Int a, Vector2Int b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(Vector2Int a, Vector2Int b) => !(a == b);

    /// <summary>The two divisions that the processor refuses have an answer here: by 0 gives 0, by -1 wraps.</summary>
    internal static int Divide(int dividend, int divisor) => divisor switch
    {
        0 => 0,
        -1 => -dividend,
        _ => dividend / divisor,
    };

    public readonly bool Equals(Vector2Int other) => this == other;

    public override readonly bool Equals(object? obj) => obj is Vector2Int other && Equals(other);

    public override readonly int GetHashCode() => x * 73856093 ^ y * 19349663;

    public override readonly string ToString() => $"({x}, {y})";
}

using System.Numerics;

namespace Ombrel.Engine;

/// <summary>How values of one type are mixed, added and measured by tweens.</summary>
internal sealed record ValueKind<T>(Func<T, T, float, T> Mix, Func<T, T, T> Add, Func<T, T, float> Distance);

internal static class ValueKinds
{
    public static readonly ValueKind<float> Float = new(
        static (a, b, t) => a + (b - a) * t, static (a, b) => a + b, static (a, b) => MathF.Abs(b - a));

    public static readonly ValueKind<int> Int = new(
        static (a, b, t) => a + (int)MathF.Round((b - a) * t), static (a, b) => a + b, static (a, b) => Math.Abs(b - a));

    public static readonly ValueKind<Vector2> Vector2 = new(
        static (a, b, t) => a + (b - a) * t, static (a, b) => a + b, System.Numerics.Vector2.Distance);

    public static readonly ValueKind<Vector3> Vector3 = new(
        static (a, b, t) => a + (b - a) * t, static (a, b) => a + b, System.Numerics.Vector3.Distance);

    public static readonly ValueKind<Color> Color = new(
        static (a, b, t) => a * (1f - t) + b * t, static (a, b) => a + b,
        static (a, b) => MathF.Max(MathF.Max(MathF.Abs(b.R - a.R), MathF.Abs(b.G - a.G)), MathF.Max(MathF.Abs(b.B - a.B), MathF.Abs(b.A - a.A))));

    /// <summary>The shortest way round.</summary>
    public static readonly ValueKind<Quaternion> Rotation = new(
        static (a, b, t) => Quaternion.Slerp(a, b, t), static (a, b) => a * b,
        static (a, b) => 2f * MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(a, b)), 0f, 1f)) * 180f / MathF.PI);

    /// <summary>The new text is typed over the old one.</summary>
    public static readonly ValueKind<string> Text = new(
        static (a, b, t) =>
        {
            int typed = Math.Clamp((int)MathF.Round(Math.Max(a.Length, b.Length) * t), 0, Math.Max(a.Length, b.Length));
            return string.Concat(b.AsSpan(0, Math.Min(typed, b.Length)), a.AsSpan(Math.Min(typed, a.Length)));
        },
        static (a, b) => a + b, static (_, b) => b.Length);
}

/*
 * Stateless arithmetic on single scalars: every result depends on the arguments alone, and nothing
 * is kept between calls.
 */
namespace GamePlay.Mathematics;

/// <summary>
/// Float and integer helpers whose results feed the battle: single precision, one rounding a step, and ties that
/// fall on the second operand.
/// </summary>
public static class math
{
    public static float lerp(float a, float b, float p)
    {
        // Keeps the weight within 0 to 1, so p = 1.5 gives the same as p = 1.
        float t = p < 0f ? 0f : MathF.Min(p, 1f);
        float way = (b - a) * t;
        // At weight 1 this is (b - a) + a, which rounding can keep from being exactly b: a =
        // 100000000 and b = 1 give 0.
        return way + a;
    }

    public static void sincos(float radian, out float sin, out float cos)
    {
        sin = MathF.Sin(radian);
        cos = MathF.Cos(radian);
    }

    public static float select(float falseValue, float trueValue, bool b) => b ? trueValue : falseValue;
    public static int select(int falseValue, int trueValue, bool b) => b ? trueValue : falseValue;
    public static byte select(byte falseValue, byte trueValue, bool b) => b ? trueValue : falseValue;

    public static int max(int a, int b) => a > b ? a : b;
    /// <summary>
    /// With a NaN the comparison is false, so b is returned: max(NaN, 1) is 1, but max(1, NaN) is
    /// NaN.
    /// </summary>
    public static float max(float a, float b) => a > b ? a : b;
    public static int min(int a, int b) => a < b ? a : b;
    public static float min(float a, float b) => a < b ? a : b;

    public static float abs(float val) => MathF.Abs(val);
    public static int abs(int val) => val < 0 ? -val : val;

    public static fix floor(fix a) => fixMath.floor(a);

    public static int clamp(int current, int min, int max) => current < min ? min : current > max ? max : current;

    public static float ceil(float x) => MathF.Ceiling(x);
}

namespace Utilities;

/// <summary>The named numbers and formulas of the battle, and the way from design values to fixed-point numbers.</summary>
public static class MathUtils
{
    /// <summary>Design tables write fixed-point numbers in thousandths.</summary>
    public const int PrecisionInt = 1000;

    internal const float DegreesPerRadian = 57.29578f;

    // Quotients: they round to other bits than a converted 0.1f would.
    public static readonly fix PrecisionFix = PrecisionInt;
    public static readonly fix OneHundred = 100;
    public static readonly fix Half = fix.Half;
    public static readonly fix Two = 2;
    public static readonly fix Three = 3;
    public static readonly fix Four = 4;
    public static readonly fix ZeroOne = (fix)1 / 10;
    public static readonly fix ZeroZeroOne = (fix)1 / 100;
    public static readonly fix ZeroZeroZeroOne = (fix)1 / 1000;
    public static readonly fix ZeroTwo = (fix)2 / 10;
    public static readonly fix ZeroOneFive = (fix)15 / 100;
    public static readonly fix ZeroFour = (fix)4 / 10;

    public static readonly fixQuaternion Angle90 = fixQuaternion.FromEuler(90 * F64.CPiOver180, fix.Zero, fix.Zero);
    public static readonly fixQuaternion AngleN90 = fixQuaternion.FromEuler(-(90 * F64.CPiOver180), fix.Zero, fix.Zero);

    public static int Convert(float value) => (int)(PrecisionInt * value);

    public static fix Convert(int value) => (fix)value / PrecisionFix;

    public static fix3 Convert(Vector3Int source) => new(Convert(source.x), Convert(source.y), Convert(source.z));

    public static void Convert(Vector3Int[] source, List<fix3> target)
    {
        foreach (Vector3Int value in source)
            target.Add(Convert(value));
    }

    public static void Convert(int[] source, List<fix> target)
    {
        foreach (int value in source)
            target.Add(Convert(value));
    }

    public static fix2 Fix3ToFix2(fix3 value) => new(value.x, value.z);

    public static float RadToDeg(fix value) => (float)value * DegreesPerRadian;

    /// <summary>The sign follows the attack speed; the amount is never below one.</summary>
    public static fix AttackSpeedFactor(int attackSpeed)
    {
        if (attackSpeed == 0)
            return fix.One;
        if (attackSpeed > 0)
            return (fix)(attackSpeed + 100) * ZeroZeroOne;
        return -(-(fix)attackSpeed + OneHundred) * ZeroZeroOne;
    }

    public static fix Cooldown(fix baseCd, fix factor) =>
        factor == fix.One || factor == fix.Zero ? baseCd : baseCd / factor;

    /// <summary>The floor of the product: 0.9 makes 899, for it lies just below nine tenths.</summary>
    public static int Thousandths(fix value) => fix.FloorToInt(value * PrecisionFix);

    /// <summary>Only three decimals of the factor count.</summary>
    public static long ScalePower(long power, fix factor) => power * Thousandths(factor) / PrecisionInt;

    /// <summary>Cut to thousandths; 0 for nothing to compare with.</summary>
    public static fix PowerRatio(long power, long other) => other == 0 ? fix.Zero : (fix)(power * PrecisionInt / other) / PrecisionFix;

    public static int ClampAttributeUpLimit(long power)
    {
        if (power < int.MaxValue)
            return (int)power;
        Log.Warning("战力属性超过了21亿: " + power);
        return int.MaxValue;
    }
}

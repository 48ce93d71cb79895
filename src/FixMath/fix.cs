using System.Globalization;
using System.Runtime.CompilerServices;

/// <summary>
/// Signed fixed-point number with 32 fraction bits: the only number that may decide something in a battle.
/// Every operation is fixed to the last bit, because every client and the battle server must reach the same state.
/// </summary>
public readonly partial struct fix : IEquatable<fix>, IComparable<fix>, IFormattable
{
    private const long MAX_VALUE = long.MaxValue;
    private const long MIN_VALUE = long.MinValue;
    private const int NUM_BITS = 64;
    private const int FRACTIONAL_PLACES = 32;
    private const long ONE = 1L << FRACTIONAL_PLACES;
    private const long TWO = 2L << FRACTIONAL_PLACES;
    private const long THREE = 3L << FRACTIONAL_PLACES;
    private const long HALF = ONE >> 1;
    private const long PI = 0x3243F6A88;
    private const long PI_OVER_2 = 0x1921FB544;
    private const long PI_TIMES_2 = 0x6487ED511;
    private const long LN2 = 0xB17217F7;
    private const long LOG2MAX = 0x1F00000000;

    /// <summary>Entries of each trigonometric table.</summary>
    internal const int LUT_SIZE = 205887;

    /// <summary>An integer part this large has no whole number above it.</summary>
    private const long LAST_WHOLE = 0x7FFFFFFF00000000;

    public readonly long RawValue;

    private fix(long rawValue) => RawValue = rawValue;

    public fix(int value) => RawValue = value * ONE;

    public static fix FromRaw(long rawValue) => new(rawValue);

    public static fix Zero => default;
    public static fix One => new(ONE);
    public static fix Two => new(TWO);
    public static fix Three => new(THREE);
    public static fix Half => new(HALF);
    public static fix Pi => new(PI);
    public static fix PiOver2 => new(PI_OVER_2);
    public static fix PiTimes2 => new(PI_TIMES_2);
    public static fix Epsilon => new(1L);
    public static fix MaxValue => new(MAX_VALUE);
    public static fix MinValue => new(MIN_VALUE);

    private static fix Log2Max => new(LOG2MAX);
    private static fix Ln2 => new(LN2);

    public static implicit operator fix(int value) => new(value * ONE);

    /// <summary>Only the low 32 bits survive as the integer part.</summary>
    public static implicit operator fix(long value) => new(value << FRACTIONAL_PLACES);

    /// <summary>The integer part, rounded toward minus infinity.</summary>
    public static implicit operator long(fix value) => value.RawValue >> FRACTIONAL_PLACES;

    // A product that leaves the float range reads as the smallest number, on every client.
    public static implicit operator fix(float value)
    {
        float scaled = value * ONE;
        return new(float.IsPositiveInfinity(scaled) ? MIN_VALUE : (long)scaled);
    }

    public static implicit operator fix(double value)
    {
        double scaled = value * ONE;
        return new(double.IsPositiveInfinity(scaled) ? MIN_VALUE : (long)scaled);
    }

    public static implicit operator float(fix value) => value.RawValue * (1f / ONE);

    public static implicit operator double(fix value) => value.RawValue * (1.0 / ONE);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static fix operator +(fix x, fix y)
    {
        long sum = x.RawValue + y.RawValue;
        if (((x.RawValue ^ sum) & (y.RawValue ^ sum)) < 0)
            sum = Saturated(x.RawValue);
        return new(sum);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static long Saturated(long x) => x < 0 ? MIN_VALUE : MAX_VALUE;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static fix operator -(fix x, fix y)
    {
        long difference = x.RawValue - y.RawValue;
        if (((x.RawValue ^ y.RawValue) & (x.RawValue ^ difference)) < 0)
            difference = Saturated(x.RawValue);
        return new(difference);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static fix operator *(fix x, fix y)
    {
        long high = Math.BigMul(x.RawValue, y.RawValue, out long low);
        if (high == (int)high)
        {
            long product = (high << 32) | (long)((ulong)low >> 32);
            if (product < LAST_WHOLE || !SaturatesEarly(x.RawValue, y.RawValue))
                return new(product);
        }
        return new((x.RawValue ^ y.RawValue) < 0 ? MIN_VALUE : MAX_VALUE);
    }

    // The rule multiplies the halves of the numbers. With one factor a single step below -1 and the other at the
    // lower end, the product of the high halves already overflows although the result would just fit.
    private static bool SaturatesEarly(long x, long y) =>
        (x == -ONE - 1 && y >> 32 == int.MinValue) || (y == -ONE - 1 && x >> 32 == int.MinValue);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static fix operator /(fix x, fix y)
    {
        if (y.RawValue == 0)
            return DivideByZero(x);
        return Divide(x.RawValue, y.RawValue);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static fix DivideByZero(fix x)
    {
        Log.Error("DivideByZeroException");
        return x;
    }

    // To the nearest step, halves away from zero: one binary place more than the result has decides.
    private static fix Divide(long x, long y)
    {
        const int places = FRACTIONAL_PLACES + 1;
        ulong dividend = (ulong)(x < 0 ? -x : x);
        ulong divisor = (ulong)(y < 0 ? -y : y);
        if (dividend >> (NUM_BITS - places) >= divisor)
            return new((x ^ y) < 0 ? MIN_VALUE : MAX_VALUE);

        ulong doubled = (ulong)(((UInt128)dividend << places) / divisor);
        long result = (long)((doubled + 1) >> 1);
        return new((x ^ y) < 0 ? -result : result);
    }

    public static fix operator %(fix x, fix y)
    {
        if (y.RawValue == 0)
            return x;
        return y.RawValue == -1 ? default : new(x.RawValue % y.RawValue);
    }

    public static fix operator -(fix x) => new(x.RawValue == MIN_VALUE ? MAX_VALUE : -x.RawValue);

    public static fix operator ++(fix x) => x + One;

    public static fix operator --(fix x) => x - One;

    // The fast forms wrap instead of saturating, for callers that know their ranges.
    public static fix FastAdd(fix x, fix y) => new(x.RawValue + y.RawValue);

    public static fix FastSub(fix x, fix y) => new(x.RawValue - y.RawValue);

    // By halves: quicker than the machine's own product of 128 bits, which passes through memory.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static fix FastMul(fix x, fix y)
    {
        ulong low = (ulong)(uint)x.RawValue * (uint)y.RawValue;
        return new((x.RawValue >> 32) * y.RawValue + (uint)x.RawValue * (y.RawValue >> 32) + (long)(low >> 32));
    }

    public static fix FastMod(fix x, fix y) => x % y;

    public static fix Abs(fix x) => x.RawValue == MIN_VALUE ? MaxValue : FastAbs(x);

    public static fix FastAbs(fix x)
    {
        long mask = x.RawValue >> 63;
        return new((x.RawValue + mask) ^ mask);
    }

    public static int Sign(fix x) => x.RawValue < 0 ? -1 : x.RawValue > 0 ? 1 : 0;

    public static fix Floor(fix x) => new(x.RawValue & ~(ONE - 1));

    public static fix Ceiling(fix x) => (x.RawValue & (ONE - 1)) == 0 ? x : Floor(x) + One;

    /// <summary>Halves go to the even neighbour.</summary>
    public static fix Round(fix x)
    {
        long fraction = x.RawValue & (ONE - 1);
        fix floor = Floor(x);
        if (fraction < HALF || (fraction == HALF && (floor.RawValue & ONE) == 0))
            return floor;
        return floor + One;
    }

    public static int FloorToInt(fix x) => (int)(x.RawValue >> FRACTIONAL_PLACES);

    public static int CeilingToInt(fix x) => FloorToInt(Ceiling(x));

    public static int RoundToInt(fix x) => FloorToInt(Round(x));

    public static bool operator ==(fix x, fix y) => x.RawValue == y.RawValue;
    public static bool operator !=(fix x, fix y) => x.RawValue != y.RawValue;
    public static bool operator <(fix x, fix y) => x.RawValue < y.RawValue;
    public static bool operator >(fix x, fix y) => x.RawValue > y.RawValue;
    public static bool operator <=(fix x, fix y) => x.RawValue <= y.RawValue;
    public static bool operator >=(fix x, fix y) => x.RawValue >= y.RawValue;

    public bool Equals(fix other) => RawValue == other.RawValue;

    public override bool Equals(object? obj) => obj is fix other && Equals(other);

    public int CompareTo(fix other) => RawValue.CompareTo(other.RawValue);

    public override int GetHashCode() => (int)RawValue ^ (int)(RawValue >> 32);

    public override string ToString() => ToString("0.##########", CultureInfo.CurrentCulture);

    public string ToString(string? format, IFormatProvider? formatProvider) =>
        ((double)this).ToString(format, formatProvider);
}

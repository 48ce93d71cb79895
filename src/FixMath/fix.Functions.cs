// Roots, logarithms, powers and trigonometry. Series and tables are followed step by step: a better
// approximation would be a different battle.
public readonly partial struct fix
{
    /// <summary>Table steps per radian.</summary>
    private static fix LutInterval => new(0x1FFFF19349798);

    private const int LAST_ENTRY = LUT_SIZE - 1;

    public static fix Sqrt(fix x)
    {
        if (x.RawValue < 0)
            throw new ArgumentOutOfRangeException(nameof(x), "Negative value passed to Sqrt");
        // From a value of 2^30 upwards the digit method takes over.
        if (x.RawValue >= 1L << 62)
            return SqrtByDigits((ulong)x.RawValue);

        // The nearest integer to the root of raw * 2^32: estimated in doubles, then put right exactly.
        // The rest stays small, so 64 wrapping bits are enough for it.
        ulong square = (ulong)x.RawValue << 32;
        ulong root = (ulong)Math.Sqrt(x.RawValue * (double)ONE);
        // Both products may wrap, but their difference comes out right because the estimate is
        // close.
        long rest = (long)(square - root * root);
        while (rest < 0)
        {
            root--;
            // Root has already been lowered here, so 2 * root + 1 is the distance between the two
            // squares. The loop below needs the same distance before it raises root.
            rest += (long)(2 * root + 1);
        }
        while (rest > (long)(2 * root))
        {
            rest -= (long)(2 * root + 1);
            root++;
        }
        // The square of root + 1/2 is root * root + root + 1/4, so a rest above root means that
        // the next integer is nearer.
        return new((long)(rest > (long)root ? root + 1 : root));
    }

    // Digit by digit, in two halves of 32 bits. The largest numbers lose a bit on the way, on every client.
    private static fix SqrtByDigits(ulong num)
    {
        ulong result = 0;
        ulong bit = 1UL << 62;
        while (bit > num)
            bit >>= 2;

        // The first pass finds the whole root of the raw number. The second shifts by 32 and
        // halves 16 times, which leaves 16 more binary digits: raw 2^62 gives 2^31, then 2^47.
        for (int half = 0; half < 2; half++)
        {
            while (bit != 0)
            {
                if (num >= result + bit)
                {
                    num -= result + bit;
                    result = (result >> 1) + bit;
                }
                else
                {
                    result >>= 1;
                }
                bit >>= 2;
            }

            if (half == 0)
            {
                if (num > uint.MaxValue)
                {
                    // The remainder is too wide to shift by 32. The next digit is therefore set by
                    // hand, and num - result - 1/2 is what remains after it.
                    num = ((num - result) << 32) - 0x80000000UL;
                    result = (result << 32) + 0x80000000UL;
                }
                else
                {
                    num <<= 32;
                    result <<= 32;
                }
                bit = 1UL << 30;
            }
        }

        if (num > result)
            result++;
        return new((long)result);
    }

    internal static fix Log2(fix x)
    {
        if (x.RawValue <= 0)
            throw new ArgumentOutOfRangeException(nameof(x), "Non-positive value passed to Ln");

        long raw = x.RawValue;
        long y = 0;
        // Brings the number into the range from 1 to below 2 and counts the doublings in y: 8
        // becomes 1 with y = 3, and 0.75 becomes 1.5 with y = -1.
        while (raw < ONE)
        {
            raw <<= 1;
            y -= ONE;
        }
        while (raw >= TWO)
        {
            raw >>= 1;
            y += ONE;
        }

        fix z = new(raw);
        long b = HALF;
        for (int i = 0; i < FRACTIONAL_PLACES; i++)
        {
            // Squaring doubles the logarithm, so reaching 2 means that the next binary digit is 1.
            // For 1.5 the square is 2.25: the digit worth 1/2 is set and 1.125 goes on.
            z = FastMul(z, z);
            if (z.RawValue >= TWO)
            {
                z = new(z.RawValue >> 1);
                y += b;
            }
            b >>= 1;
        }
        return new(y);
    }

    public static fix Ln(fix x) => FastMul(Log2(x), Ln2);

    /// <summary>
    /// Computes the power for the positive exponent and takes the reciprocal for a negative one.
    /// From Log2Max on, the result is held at MaxValue or its reciprocal.
    /// </summary>
    internal static fix Pow2(fix x)
    {
        if (x.RawValue == 0)
            return One;

        bool negative = x.RawValue < 0;
        if (negative)
            x = -x;
        if (x == One)
            return negative ? One / Two : Two;
        if (x >= Log2Max)
            return negative ? One / MaxValue : MaxValue;

        int integerPart = FloorToInt(x);
        fix fraction = new(x.RawValue & (ONE - 1));
        fix result = One;
        fix term = One;
        for (int i = 1; term.RawValue != 0; i++)
        {
            // The exponential series of fraction * ln 2, summed until a term vanishes in fixed
            // point. A whole exponent ends it at once: 3 leaves 1, which the shift below turns
            // into 8.
            term = FastMul(FastMul(fraction, term), Ln2) / i;
            result += term;
        }

        result = new(result.RawValue << integerPart);
        return negative ? One / result : result;
    }

    /// <summary>
    /// Zero to the power of zero is one, as that test comes first. Apart from exponent 0, a
    /// negative base throws in Log2, even for whole exponents.
    /// </summary>
    public static fix Pow(fix b, fix exp)
    {
        if (b == One || exp.RawValue == 0)
            return One;
        if (b.RawValue == 0)
            return exp.RawValue < 0 ? throw new DivideByZeroException() : Zero;
        return Pow2(exp * Log2(b));
    }

    /// <summary>Reduces an angle to the first quadrant.</summary>
    private static long ClampSinValue(long angle, out bool flipHorizontal, out bool flipVertical)
    {
        long clamped = angle;
        // Falling multiples of a turn keep the precision of large angles; an angle within a turn meets none of them.
        if (clamped >= PI_TIMES_2 || clamped <= -PI_TIMES_2)
        {
            for (int i = 0; i <= 28; i++)
                clamped %= 7244019458077122842 >> i;
        }
        // An exact negative turn leaves 0 and becomes a full turn here, so the loop below may have
        // to subtract PI twice.
        if (angle < 0)
            clamped += PI_TIMES_2;

        flipVertical = clamped >= PI;
        while (clamped >= PI)
            clamped -= PI;

        flipHorizontal = clamped >= PI_OVER_2;
        // In the second quadrant this is the distance past the quarter turn, not the mirrored
        // angle: 120 degrees gives 30. Callers mirror it by reading the table from its end.
        return flipHorizontal ? clamped - PI_OVER_2 : clamped;
    }

    public static fix Sin(fix x)
    {
        long clamped = ClampSinValue(x.RawValue, out bool flipHorizontal, out bool flipVertical);
        fix rawIndex = FastMul(new(clamped), LutInterval);
        fix rounded = Round(rawIndex);
        fix error = FastSub(rawIndex, rounded);
        int index = FloorToInt(rounded);
        // The neighbour lies on the side of the error. An exact hit has step 0, reads the same
        // entry twice and adds nothing.
        int step = Sign(error);
        if (flipHorizontal)
        {
            index = LAST_ENTRY - index;
            step = -step;
        }

        fix nearest = new(fixSinLut.SinLut[index]);
        fix second = new(fixSinLut.SinLut[index + step]);
        long delta = FastMul(error, FastAbs(FastSub(nearest, second))).RawValue;
        // The delta carries the sign of the error. Sine rises with the angle in the first quadrant
        // and falls in the second, so there the delta is subtracted.
        long value = flipHorizontal ? nearest.RawValue - delta : nearest.RawValue + delta;
        return new(flipVertical ? -value : value);
    }

    public static fix Cos(fix x) => Sin(QuarterTurnOn(x));

    /// <summary>The nearest table entry, without interpolation.</summary>
    public static fix FastSin(fix x)
    {
        long clamped = ClampSinValue(x.RawValue, out bool flipHorizontal, out bool flipVertical);
        // The shift makes 131072 steps per radian, slightly more than LutInterval, so near the
        // quarter turn Min has to hold the index on the table.
        int index = int.Min((int)(clamped >> 15), LAST_ENTRY);
        long value = fixSinLut.SinLut[flipHorizontal ? LAST_ENTRY - index : index];
        return new(flipVertical ? -value : value);
    }

    public static fix FastCos(fix x) => FastSin(QuarterTurnOn(x));

    /// <summary>
    /// Positive angles go back three quarters instead of on by one, which is the same direction and
    /// can't overflow.
    /// </summary>
    private static fix QuarterTurnOn(fix x) =>
        new(x.RawValue > 0 ? x.RawValue - PI - PI_OVER_2 : x.RawValue + PI_OVER_2);

    public static fix Tan(fix x)
    {
        // Tangent repeats every half turn. The remainder keeps its sign, which is noted in flip
        // and put back at the end.
        long clamped = x.RawValue % PI;
        bool flip = clamped < 0;
        if (flip)
            clamped = -clamped;
        if (clamped > PI_OVER_2)
        {
            flip = !flip;
            // Mirrors about the quarter turn, where tangent changes sign: 120 degrees becomes 60
            // with flip reversed.
            clamped = PI_OVER_2 - (clamped - PI_OVER_2);
        }

        fix rawIndex = FastMul(new(clamped), LutInterval);
        fix rounded = Round(rawIndex);
        fix error = FastSub(rawIndex, rounded);
        int index = FloorToInt(rounded);
        fix nearest = new(fixTanLut.TanLut[index]);
        fix second = new(fixTanLut.TanLut[index + Sign(error)]);
        long value = nearest.RawValue + FastMul(error, FastAbs(FastSub(nearest, second))).RawValue;
        return new(flip ? -value : value);
    }

    public static fix Acos(fix x)
    {
        if (x < -One || x > One)
            throw new ArgumentOutOfRangeException(nameof(x));
        if (x.RawValue == 0)
            return PiOver2;
        fix result = Atan(Sqrt(One - x * x) / x);
        // Atan gives a negative angle for negative x; half a turn moves it into the second
        // quadrant: -0.5 gives -60, then 120 degrees.
        return x.RawValue < 0 ? result + Pi : result;
    }

    /// <summary>Euler's series.</summary>
    public static fix Atan(fix z)
    {
        if (z.RawValue == 0)
            return Zero;

        bool negative = z.RawValue < 0;
        if (negative)
            z = -z;
        bool invert = z > One;
        // The reciprocal keeps z at one or below, where the terms shrink fast enough for the
        // capped loop; the result is then taken from a quarter turn.
        if (invert)
            z = One / z;

        fix result = One;
        fix term = One;
        fix zSq = z * z;
        fix zSq2 = zSq * Two;
        fix zSqPlusOne = zSq + One;
        fix zSq12 = zSqPlusOne * Two;
        fix dividend = zSq2;
        fix divisor = zSqPlusOne * Three;
        for (int i = 2; i < 30; i++)
        {
            // Each term is the last one times a growing ratio; for z = 1 the ratios are 2/6, 4/10,
            // 6/14.
            term *= dividend / divisor;
            result += term;
            if (term.RawValue == 0)
                break;
            dividend += zSq2;
            divisor += zSq12;
        }

        result = result * z / zSqPlusOne;
        if (invert)
            result = PiOver2 - result;
        return negative ? -result : result;
    }

    public static fix Atan2(fix y, fix x)
    {
        if (x.RawValue == 0)
            return OnTheVerticalAxis(y);
        fix angle = Atan(y / x);
        if (x.RawValue > 0)
            return angle;
        // Atan can't tell opposite directions apart, so the left half is moved by half a turn
        // toward the side of y. With y = 0 it gives +Pi.
        return y.RawValue < 0 ? angle - Pi : angle + Pi;
    }

    /// <summary>A coarse angle that jumps where both sides are equal; the battle relies on exactly these values.</summary>
    public static fix FastAtan2(fix y, fix x)
    {
        if (x.RawValue == 0)
            return OnTheVerticalAxis(y);

        fix z = y / x;
        if (FastAbs(z).RawValue is >= 0 and < ONE)
        {
            // Below one the quotient itself serves as the angle; from one on, 1 / z is taken from
            // a quarter turn.
            if (x.RawValue > 0)
                return z;
            return y.RawValue < 0 ? z - Pi : z + Pi;
        }
        fix angle = PiOver2 - z / (z * z);
        return y.RawValue < 0 ? angle - Pi : angle;
    }

    /// <summary>
    /// Keeps both arctangents from dividing by zero; the zero vector gets angle 0 instead of an
    /// error.
    /// </summary>
    private static fix OnTheVerticalAxis(fix y) =>
        y.RawValue > 0 ? PiOver2 : y.RawValue == 0 ? Zero : -PiOver2;

    /// <summary>Writes the sine table as source text, to compare it with that of another platform.</summary>
    internal static void GenerateSinLut(string path) => WriteTable(path, "SinLut", fixSinLut.Compute);

    internal static void GenerateTanLut(string path) => WriteTable(path, "TanLut", fixTanLut.Compute);

    /// <summary>
    /// Replaces an existing file at the path. Entries are computed afresh through the delegate and
    /// written in hexadecimal, eight to a line.
    /// </summary>
    private static void WriteTable(string path, string name, Func<int, long> entry)
    {
        using var writer = new StreamWriter(path);
        writer.Write($"public static readonly long[] {name} =\n        {{");
        for (int i = 0; i < LUT_SIZE; i++)
        {
            if (i % 8 == 0)
                writer.Write("\n            ");
            writer.Write($"0x{entry(i):X}L, ");
        }
        writer.Write("\n        };\n");
    }
}

using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Ombrel.FixMath.Tests;

public class FixTests
{
    private static readonly fix One = fix.One;
    private static readonly fix Raw1 = fix.Epsilon;

    private static long Raw(fix value) => value.RawValue;

    [Fact]
    public void FunctionsGiveTheAgreedBits()
    {
        (string Call, long Expected, fix Result)[] cases =
        [
            ("Sin(1)", 3614090360, fix.Sin(One)),
            ("Cos(1)", 2320580733, fix.Cos(One)),
            ("Sin(pi/2)", 4294967296, fix.Sin(fix.PiOver2)),
            ("Sin(pi)", 0, fix.Sin(fix.Pi)),
            ("Cos(pi/2)", 0, fix.Cos(fix.PiOver2)),
            ("Cos(pi)", -4294967296, fix.Cos(fix.Pi)),
            ("Sin(-1)", -3614090360, fix.Sin(-One)),
            ("FastSin(1)", 3614106321, fix.FastSin(One)),
            ("Tan(1)", 6689015243, fix.Tan(One)),
            ("Tan(pi/2)", 9223372034707423230, fix.Tan(fix.PiOver2)),
            ("Atan(1)", 3373259411, fix.Atan(One)),
            ("Atan(2)", 4755167538, fix.Atan(fix.Two)),
            ("Atan2(1, -1)", 10119778293, fix.Atan2(One, -One)),
            ("Atan2(-1, -1)", -10119778293, fix.Atan2(-One, -One)),
            ("FastAtan2(1, 1)", 2451551556, fix.FastAtan2(One, One)),
            ("FastAtan2(1, 2)", 2147483648, fix.FastAtan2(One, fix.Two)),
            ("FastAtan2(-1, -1)", -11041486148, fix.FastAtan2(-One, -One)),
            ("Acos(0.5)", 4497679239, fix.Acos(fix.Half)),
            ("Acos(-1)", 13493037704, fix.Acos(-One)),
            ("Acos(1)", 0, fix.Acos(One)),
            ("Sqrt(2)", 6074001000, fix.Sqrt(fix.Two)),
            ("Pow2(0.5)", 6074000998, fixMath.pow2(fix.Half)),
            ("Pow2(-1)", 2147483648, fixMath.pow2(-One)),
            ("Pow2(min)", 2, fixMath.pow2(fix.MinValue)),
            ("Log2(3)", 6807362105, fixMath.log2(fix.Three)),
            ("Ln(2)", 2977044471, fix.Ln(fix.Two)),
            ("Pow(2, 10)", 4398046511104, fix.Pow(fix.Two, 10)),
            ("Log2(raw 1)", -32L << 32, fixMath.log2(Raw1)),
            ("Atan2(0, 0)", 0, fix.Atan2(0, 0)),
            ("Sqrt(0)", 0, fix.Sqrt(0)),
            ("WrapAngle(pi)", -13493037705, fixMath.WrapAngle(fix.Pi)),
            ("WrapAngle(3 pi)", 13493037703, fixMath.WrapAngle(fix.Pi * 3)),
            ("distanceAngle(0, 3/2 pi)", -6746518853, fixMath.distanceAngle(0, fixMath.Angle2DDown)),
            ("moveTowardsAngle", -429496729, fixMath.moveTowardsAngle(0, fixMath.Angle2DDown, fix.FromRaw(429496729))),
            ("degrees(pi)", 773094122274, fixMath.degrees(fix.Pi)),
            ("deg(pi)", 773094113248, fixMath.deg(fix.Pi)),
            ("smoothstep", 2147483648, fixMath.smoothstep(0, 1, fix.Half)),
            ("PiOver4", Raw(fix.Pi / 4), fixMath.PiOver4),
        ];
        foreach ((string call, long expected, fix result) in cases)
            Assert.True(expected == result.RawValue, $"{call}: {result.RawValue} instead of {expected}");
    }

    [Fact]
    public void ArithmeticRoundsAndSaturates()
    {
        (string Call, long Expected, fix Result)[] cases =
        [
            ("1 / 3", 1431655765, One / 3),
            ("2 / 3", 2863311531, fix.Two / 3),
            ("-1 / 3", -1431655765, -One / 3),
            ("1 / max", 2, One / fix.MaxValue),
            ("min / min", 1L << 32, fix.MinValue / fix.MinValue),
            ("min / 1", long.MinValue, fix.MinValue / 1),
            ("min / -1", long.MaxValue, fix.MinValue / -1),
            ("max / -1", -long.MaxValue, fix.MaxValue / -1),
            ("min * -1", long.MaxValue, fix.MinValue * -1),
            ("max * 2", long.MaxValue, fix.MaxValue * 2),
            ("min * min", long.MaxValue, fix.MinValue * fix.MinValue),
            ("raw 1 * raw 1", 0, Raw1 * Raw1),
            ("raw -1 * 0.5", -1, -Raw1 * fix.Half),
            ("0 - min", long.MaxValue, fix.Zero - fix.MinValue),
            ("-min", long.MaxValue, -fix.MinValue),
            ("max + 1", long.MaxValue, fix.MaxValue + 1),
            ("min - 1", long.MinValue, fix.MinValue - 1),
            ("min % raw -1", 0, fix.MinValue % fix.FromRaw(-1)),
            ("5 % 0", 5L << 32, (fix)5 % 0),
            ("ceiling at the end", long.MaxValue, fix.Ceiling(fix.FromRaw(0x7FFFFFFF00000001))),
            ("round 2.5", 2L << 32, fix.Round(2.5f)),
            ("round 3.5", 4L << 32, fix.Round(3.5f)),
            ("round -2.5", -2L << 32, fix.Round(-2.5f)),
            ("long 2^31", long.MinValue, 2147483648L),
            ("float inf", long.MinValue, float.PositiveInfinity),
            ("float -inf", long.MinValue, float.NegativeInfinity),
            ("float nan", 0, float.NaN),
            ("float 3e9", long.MaxValue, 3e9f),
            ("float 0.1", 429496736, 0.1f),
            ("double 0.1", 429496729, 0.1),
            ("double -0.1", -429496729, -0.1),
        ];
        foreach ((string call, long expected, fix result) in cases)
            Assert.True(expected == result.RawValue, $"{call}: {result.RawValue} instead of {expected}");
        Assert.Equal(-1L, (long)-fix.Half);
        Assert.Equal(int.MaxValue, fix.CeilingToInt(fix.MaxValue));
        Assert.Equal((1, -1, int.MinValue), (One.GetHashCode(), (-One).GetHashCode(), fix.Half.GetHashCode()));
    }

    [Fact]
    public void DivisionByZeroIsLoggedAndKeepsTheDividend()
    {
        var lines = new List<string>();
        void Listen(LogLevel level, string text) => lines.Add($"{level} {text}");
        Log.Written += Listen;
        fix result = (fix)5 / 0;
        fix3 divided = new fix3(4, 6, 8) / fix.Zero;
        Log.Written -= Listen;
        Assert.Equal((fix)5, result);
        Assert.Equal(new fix3(4, 6, 8), divided);
        Assert.Equal(["Error DivideByZeroException", "Error DivideByZeroException"], lines);
    }

    // The fast forms against the rules written out plainly, over the whole range of magnitudes.
    [Fact]
    public void FastFormsGiveTheBitsOfTheRules()
    {
        var random = new Random(7);
        long Any() => random.NextInt64(long.MinValue, long.MaxValue) >> random.Next(0, 63);
        long[] corners = [0, 1, -1, long.MaxValue, long.MinValue, 1L << 32, -1L << 32, -4294967297, 0x7FFFFFFF00000000];
        for (int i = 0; i < 1_000_000; i++)
        {
            long x = i % 50 == 0 ? corners[random.Next(corners.Length)] : Any();
            long y = i % 70 == 0 ? corners[random.Next(corners.Length)] : Any();
            fix a = fix.FromRaw(x), b = fix.FromRaw(y);
            Assert.True((a * b).RawValue == PlainProduct(x, y), $"{x} * {y}");
            Assert.True(fix.FastMul(a, b).RawValue == (long)(((Int128)x * y) >> 32), $"fast {x} * {y}");
            if (y != 0)
                Assert.True((a / b).RawValue == PlainQuotient(x, y), $"{x} / {y}");
            if (x >= 0 && i % 8 == 0)
                Assert.True(fix.Sqrt(a).RawValue == PlainRoot(x), $"root of {x}");
        }
        Assert.Equal(long.MaxValue, (fix.FromRaw(-4294967297) * fix.FromRaw(long.MinValue + 4294967295)).RawValue);
    }

    private static long PlainProduct(long x, long y)
    {
        ulong xlo = (uint)x, ylo = (uint)y;
        long xhi = x >> 32, yhi = y >> 32;
        long hihi = xhi * yhi;
        bool overflow = false;
        long Add(long a, long b)
        {
            long s = a + b;
            overflow |= ((a ^ b ^ s) & long.MinValue) != 0;
            return s;
        }
        long sum = Add((long)((xlo * ylo) >> 32), (long)xlo * yhi);
        sum = Add(sum, xhi * (long)ylo);
        sum = Add(sum, hihi << 32);
        bool same = (x ^ y) >= 0;
        if (same && (sum < 0 || (overflow && x > 0)))
            return long.MaxValue;
        if (!same && sum > 0)
            return long.MinValue;
        long top = hihi >> 32;
        if (top != 0 && top != -1)
            return same ? long.MaxValue : long.MinValue;
        if (!same)
        {
            long pos = long.Max(x, y), neg = long.Min(x, y);
            if (sum > neg && neg < -(1L << 32) && pos > 1L << 32)
                return long.MinValue;
        }
        return sum;
    }

    private static long PlainQuotient(long x, long y)
    {
        UInt128 result = (((UInt128)Int128.Abs(x) << 33) / (UInt128)Int128.Abs(y) + 1) >> 1;
        if ((x ^ y) >= 0)
            return result > long.MaxValue ? long.MaxValue : (long)result;
        return result > (UInt128)1 << 63 ? long.MinValue : (long)-(Int128)result;
    }

    private static long PlainRoot(long x)
    {
        ulong num = (ulong)x, result = 0, bit = 1UL << 62;
        while (bit > num)
            bit >>= 2;
        for (int pass = 0; pass < 2; pass++)
        {
            for (; bit != 0; bit >>= 2)
            {
                bool fits = num >= result + bit;
                if (fits)
                    num -= result + bit;
                result = (result >> 1) + (fits ? bit : 0);
            }
            if (pass == 1)
                break;
            bool large = num > uint.MaxValue;
            num = large ? ((num - result) << 32) - 0x80000000UL : num << 32;
            result = (result << 32) + (large ? 0x80000000UL : 0);
            bit = 1UL << 30;
        }
        return (long)(num > result ? result + 1 : result);
    }

    [Fact]
    public void TrigonometricTablesAreTheAgreedOnes()
    {
        static string Hash(long[] table) => Convert.ToHexStringLower(SHA256.HashData(MemoryMarshal.AsBytes(table.AsSpan())));
        Assert.Equal("c961c966d351773f613616cbb593e8b4c55de47d1d39b6c9d8cc3f6d4a0b58a3", Hash(fixSinLut.SinLut));
        Assert.Equal("335db3ae988eb72adf47fd97ca02052af3cb407cfff3d3954f6d10ab94850eda", Hash(fixTanLut.TanLut));
    }
}

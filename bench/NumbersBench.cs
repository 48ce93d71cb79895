/*
 * Measures sums, products, quotients and square roots of the fix type against the same results
 * worked out on plain integers. Run fills two shared arrays with raw values, and Compare times a
 * pair of loops over them and reports their ratio, so the limits hold on slow and fast machines
 * alike. Each loop returns a sum of its results, which Time keeps alive so that the work cannot be
 * dropped as unused.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Ombrel.Bench;

/// <summary>Fixed-point numbers beside the machine's own, and beside the simplest way to the same result.</summary>
internal static class NumbersBench
{
    private const int Count = 4096;
    private const int Rounds = 400;
    private const int Runs = 12;

    private static readonly long[] Left = new long[Count], Right = new long[Count];

    public static void Run()
    {
        var random = new Random(1);
        for (int i = 0; i < Count; i++)
        {
            // Raw values have 32 binary places, so these stand for numbers below 4096 and, on the
            // right, below 256. Starting at 1 rules out division by zero, and 4096 values below
            // 2^44 add up to less than 2^56, so the sums do not overflow.
            Left[i] = random.NextInt64(1, 1L << 44);
            Right[i] = random.NextInt64(1, 1L << 40);
        }
        Compare("sums", 2, Sums, PlainSums);
        Compare("products", 2, Products, PlainProducts);
        Compare("quotients", 1.5, Quotients, PlainQuotients);
        Compare("square roots", 1, Roots, PlainRoots);
    }

    private static void Compare(string what, double limit, Func<long> ours, Func<long> plain)
    {
        WarmUp(ours);
        WarmUp(plain);
        double oursTime = double.MaxValue, plainTime = double.MaxValue;
        // The two take turns, so a slow spell of the machine touches both, and the shortest time
        // of each is kept.
        for (int i = 0; i < Runs; i++)
        {
            oursTime = Math.Min(oursTime, Time(ours));
            plainTime = Math.Min(plainTime, Time(plain));
        }
        Report.Line($"{what}, {oursTime:0.00} ns each, times the plain form", oursTime / plainTime, limit, "", 0);
    }

    // The runtime compiles a busy method again, and well, only after a moment without new ones.
    private static void WarmUp(Func<long> work)
    {
        long start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < 400)
            work();
    }

    private static double Time(Func<long> work)
    {
        long start = Stopwatch.GetTimestamp();
        long sum = 0;
        for (int i = 0; i < Rounds; i++)
            sum += work();
        GC.KeepAlive(sum);
        // Nanoseconds for one operation: 400 rounds of 4096 make 1,638,400 of them.
        return Stopwatch.GetElapsedTime(start).TotalNanoseconds / ((double)Rounds * Count);
    }

    /// <summary>
    /// Here and below, inlining is forbidden so that each loop stays a method of its own and is
    /// compiled by itself.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static long Sums()
    {
        fix sum = fix.Zero;
        for (int i = 0; i < Count; i++)
            sum += fix.FromRaw(Left[i]);
        return sum.RawValue;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static long PlainSums()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += Left[i];
        return sum;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static long Products()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += (fix.FromRaw(Left[i]) * fix.FromRaw(Right[i])).RawValue;
        return sum;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static long PlainProducts()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
        {
            // The full product has 64 binary places, and the middle 64 of its 128 bits bring it
            // back to 32. For 1.5 * 2 the product is 3 * 2^64: high is 3, low is 0, and 3 << 32
            // stands for 3. Low is shifted as unsigned so that its top bit is not spread.
            long high = Math.BigMul(Left[i], Right[i], out long low);
            sum += high << 32 | (long)((ulong)low >> 32);
        }
        return sum;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static long Quotients()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += (fix.FromRaw(Left[i]) / fix.FromRaw(Right[i])).RawValue;
        return sum;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static long PlainQuotients()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += (long)(((Int128)Left[i] << 32) / Right[i]);
        return sum;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static long Roots()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += fixMath.sqrt(fix.FromRaw(Left[i])).RawValue;
        return sum;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static long PlainRoots()
    {
        long sum = 0;
        for (int i = 0; i < Count; i++)
            sum += (long)Root((UInt128)Left[i] << 32);
        return sum;
    }

    // One binary place after the other.
    private static UInt128 Root(UInt128 value)
    {
        UInt128 root = 0;
        // A positive raw value shifted by 32 is below 2^95, so its root fits in 48 bits and place
        // 47 is the highest needed. The square of a candidate stays below 2^96.
        for (int place = 47; place >= 0; place--)
        {
            UInt128 next = root | UInt128.One << place;
            // A bit stays if the square does not pass the value, which rounds down: for 10, 8 and
            // 4 are refused, then 2 and 3 are kept.
            if (next * next <= value)
                root = next;
        }
        return root;
    }
}

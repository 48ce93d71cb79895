/*
 * Pins which fix3 members leave out y and which count it, and how the vector functions truncate,
 * saturate and group their sums. Expected values are exact, so reordering an addition inside the
 * library can fail a test.
 */
namespace Ombrel.FixMath.Tests;

public class VectorTests
{
    private static (long, long, long) Raw(fix3 v) => (v.x.RawValue, v.y.RawValue, v.z.RawValue);

    [Fact]
    public void GroundMembersIgnoreTheHeight()
    {
        var v = new fix3(3, 7, 4);
        Assert.Equal((fix)25, v.lengthSquared);
        Assert.Equal((fix)5, v.length);
        Assert.Equal(fix.Sqrt(74), fix3.Distance(default, v));
        // The factor 1/5 is cut to raw 858993459 and then multiplied, so 3 gives 2576980377. Here
        // y becomes 0; Normalize below scales it by the same factor, 7 * 858993459 = 6012954213.
        Assert.Equal((2576980377, 0, 3435973836), Raw(v.normalized));
        v.Normalize();
        Assert.Equal((2576980377, 6012954213, 3435973836), Raw(v));
        Assert.Equal(new fix3(5, 0, 9), fix3.FastAdd(new(1, 2, 3), new(4, 5, 6)));
        Assert.Equal((fix)4, new fix3(0, 3, 4).length);
        Assert.Equal((fix)5, fixMath.length(new fix3(0, 3, 4)));
        // 65535 squared is just under 2^32, so the square is cut to 0 and the vector counts as
        // having no length.
        fix tiny = fix.FromRaw(65535);
        Assert.Equal(fix3.zero, new fix3(tiny, 0, tiny).normalized);
        // This is the first raw value above 2^47.5, whose square no longer fits and stays at
        // MaxValue. The root of that is one lower, as the next line expects.
        Assert.Equal(fix.MaxValue, new fix3(fix.FromRaw(199032864766431), 0, 0).lengthSquared);
        Assert.Equal(199032864766430, new fix3(fix.FromRaw(199032864766431), 0, 0).length.RawValue);
    }

    [Fact]
    public void VectorFunctionsKeepOrderAndGrouping()
    {
        // 2^40 saturates at MaxValue, adding 1 changes nothing, and then 10 is taken off. Another
        // order of adding would give another number.
        Assert.Equal(9223371993905102847, fixMath.dot(new fix3(1 << 20, 1, 10), new fix3(1 << 20, 1, -1)).RawValue);
        // Summed in pairs, (MaxValue + 0) + (1 - 1) stays at MaxValue; from left to right it would
        // end 1 lower.
        Assert.Equal(fix.MaxValue, fixMath.csum(new fix4(fix.MaxValue, 0, 1, -1)));
        Assert.Equal(new fix3(15, 15, 15), fix3.Lerp(default, new fix3(10), 1.5f));
        Assert.Equal(new fix3(1, 2, 3), fix3.Hermite(new(1, 2, 3), new(9), new(7), new(8), 0));
        Assert.Equal(new fix3(7), fix3.Hermite(new(1, 2, 3), new(9), new(7), new(8), 1));
        Assert.Equal(new fix2(1, 1), fixMath.reflect(new fix2(1, -1), new fix2(0, 1)));
        Assert.Equal(default, fixMath.refract(new fix2(1, 0), new fix2(0, 1), 2));
        Assert.Equal(new fix2(2, 0), fixMath.clampLength(default(fix2), 2, 5));
        Assert.Equal(new fix2(2, -2), new fix2(5, -5).LimitDirection(new fix2(2, -2)));
        Assert.Equal(new fix2(0, 3), new fix2(-3, 3).LimitDirection(default));
        // With the bounds reversed, clamp gives the lower bound and Clamp the upper one.
        Assert.Equal((fix)3, fixMath.clamp(5, 3, 1));
        Assert.Equal((fix)1, fixMath.Clamp(5, 3, 1));
        Assert.Equal("{1.5, -2}", new fix2(1.5f, -2).ToString());
        Assert.Equal(0, new fix2(fix.Half, fix.Half).GetHashCode());
    }
}

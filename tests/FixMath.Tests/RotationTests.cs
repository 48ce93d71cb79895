/*
 * Pins the conventions of the fixed-point matrices and quaternions and the rounding of the
 * converters, so that a silent change in them fails here. The first test covers products, inverse
 * and cropping of matrices, the second the order of turns and some degenerate rotations. The third
 * runs tables of calls and compares raw bits, where 1 is 2^32.
 */
using LogicMath = CSCommon.Mathematics.MathUtils;

namespace Ombrel.FixMath.Tests;

public class RotationTests
{
    private static readonly fix3x3 Counting = new(1, 2, 3, 4, 5, 6, 7, 8, 9);

    [Fact]
    public void RowAndColumnVectorsMeetTheMatrixFromTheirSides()
    {
        // The vector on the left is a row: 1*1 + 2*4 + 3*7 = 30. On the right, below, it is a
        // column: 1*1 + 2*2 + 3*3 = 14.
        Assert.Equal(new fix3(30, 36, 42), fixMath.mul(new fix3(1, 2, 3), Counting));
        Assert.Equal(new fix3(14, 32, 50), fixMath.mul(Counting, new fix3(1, 2, 3)));
        var a = new fix4x4(1, 0, 0, 0, 2, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1);
        // Here the vector stands second, yet the result is the matrix's second row, as for a row
        // vector; fix3x3 above differs.
        Assert.Equal(new fix4(2, 1, 0, 0), fixMath.mul(a, new fix4(0, 1, 0, 0)));
        Assert.Equal(a.ToString(), fixMath.mul(a, new fix4x4(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1)).ToString());
        // The determinant is 2*2 - 4*1 = 0, and the expected result is the adjugate without any
        // division.
        Assert.Equal("{2, -4} {-1, 2}", fixMath.inverse(new fix2x2(2, 4, 1, 2)).ToString());
        var counted = new fix4x4(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16);
        fix3x3.CreateFromMatrix(counted, out fix3x3 smaller);
        Assert.Equal("{1, 2, 3} {5, 6, 7} {9, 10, 11}", smaller.ToString());
    }

    [Fact]
    public void QuaternionsTurnInTheAgreedOrder()
    {
        fixQuaternion a = fixQuaternion.CreateFromAxisAngle(fix3.up, 1);
        fixQuaternion b = fixQuaternion.CreateFromAxisAngle(fix3.right, 2);
        fix3 v = new(1, 2, 3);
        fix3 expected = fixQuaternion.Transform(fixQuaternion.Transform(v, b), a);
        // In a * b the right factor turns first, whereas Concatenate takes the first turn first.
        // The tolerance absorbs fixed-point rounding.
        Assert.True(fix3.Distance(expected, fixQuaternion.Transform(v, a * b)) < 0.0001f);
        Assert.True(fix3.Distance(expected, fixQuaternion.Transform(v, fixQuaternion.Concatenate(b, a))) < 0.0001f);
        Assert.Equal(a, a * fixQuaternion.Identity);
        // The expected 8 is 2 times the squared length 4; for a unit quaternion that factor is 1.
        Assert.Equal(new fixQuaternion(0, 0, 0, 8), fixQuaternion.Inverse(new(0, 0, 0, 2)));
        Assert.Equal(fixQuaternion.Identity, fixQuaternion.CreateFromRotationMatrix(new fix3x3(1, 0, 0, 0, 1, 0, 0, 0, 1)));
        // Opposite vectors leave the axis open; the expected choice is half a turn about y.
        fixQuaternion.GetQuaternionBetweenNormalizedVectors(fix3.right, fix3.left, out fixQuaternion half);
        Assert.Equal(new fixQuaternion(0, 1, 0, 0), half);
        fixQuaternion.GetAxisAngleFromQuaternion(new(0, 0, 1, 0), out fix3 axis, out fix angle);
        Assert.Equal((fix3.backward, fix.Pi), (axis, angle));
        Assert.Equal((fix.Zero, fix.Zero), (Utilities.MathUtils.Angle90.x, Utilities.MathUtils.Angle90.z));
    }

    [Fact]
    public void DesignValuesAndFansConvertToTheAgreedBits()
    {
        (string Call, long Expected, fix Result)[] cases =
        [
            ("0.1", 429496730, Utilities.MathUtils.ZeroOne),
            ("0.15", 644245094, Utilities.MathUtils.ZeroOneFive),
            ("FromWfb(1)", 429497, LogicMath.FromWfb(1)),
            ("FromWfb(-1)", -429497, LogicMath.FromWfb(-1)),
            ("ToRadian(90)", 6746518800, LogicMath.ToRadian(90)),
            ("ToSpeed(35)", 15032385536, LogicMath.ToSpeed(35)),
            ("AttackSpeedFactor(50)", 6442450950, Utilities.MathUtils.AttackSpeedFactor(50)),
            ("AttackSpeedFactor(-50)", -6442450950, Utilities.MathUtils.AttackSpeedFactor(-50)),
            ("Cooldown", 6871947674, Utilities.MathUtils.Cooldown(2, 1.25f)),
        ];
        // Raw values show the last bit: 0.1 * 2^32 = 429496729.6 must become 429496730, and
        // FromWfb rounds alike on both sides of zero.
        foreach ((string call, long expected, fix result) in cases)
            Assert.True(expected == result.RawValue, $"{call}: {result.RawValue} instead of {expected}");

        (int Count, int Total, int[] Degrees)[] fans =
        [
            (1, 60, [0]), (3, 60, [-30, 0, 30]), (4, 360, [-180, -90, 0, 90]), (3, -60, [0, 30, -30]),
            (4, -90, [-15, 15, -45, 45]), (2, 90, [-45, 45]), (2, 450, [45, -45]), (3, 720, [0, 0, 0]),
        ];
        // Three over 60 stand 60 / (3 - 1) = 30 apart. Four over 360 stand 360 / 4 = 90 apart,
        // since first and last would otherwise coincide. A total of -60 gives the same angles as
        // 60, but from the middle outwards: 0, 30, -30.
        foreach ((int count, int total, int[] degrees) in fans)
            Assert.Equal(degrees.Select(d => (fix)d), Enumerable.Range(0, count).Select(i => LogicMath.GetSplitAngleDegree(i, count, total)));
        // Raw -42949 is about -0.1 after scaling by 10000 and goes down to -1, while the float
        // argument of like size gives 0.
        Assert.Equal((5000, -1, 0), (LogicMath.ToWfb(fix.Half), LogicMath.ToWfb(fix.FromRaw(-42949)), LogicMath.ToWfb(-0.00001f)));
        Assert.False(LogicMath.AngleBetween(1, 1, 1));
        Assert.True(LogicMath.AngleBetween(0, -1, 1));
    }
}

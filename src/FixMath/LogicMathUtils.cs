using System.Numerics;
using GamePlay.Mathematics;

namespace CSCommon.Mathematics;

/// <summary>
/// Conversions between the logic's plane and the presentation's space: the logic's (x, y) is (x, 0, y), and an angle
/// that grows from +x toward +y shows as a turn the other way round.
/// </summary>
public static class MathUtils
{
    /// <summary>Scale of rates written in ten-thousandths.</summary>
    public const int Wfb = 10000;

    public const int PrecisionInt = Utilities.MathUtils.PrecisionInt;

    private const float TwoPi = 6.2831855f;

    public static readonly fix PrecisionFix = Utilities.MathUtils.PrecisionFix;

    /// <summary>Stands for a missing value.</summary>
    public static readonly fix Invalid = fix.MinValue;

    public static readonly fix2 Invalid2 = new(Invalid);
    public static readonly fix DistanceEpsilonSqr = fix.FromRaw(429496);
    public static readonly fix DistanceEpsilon = fix.FromRaw(42949672);
    public static readonly fix Ten = 10;
    public static readonly fix OneHundred = Utilities.MathUtils.OneHundred;
    public static readonly fix Half = Utilities.MathUtils.Half;
    public static readonly fix Two = Utilities.MathUtils.Two;
    public static readonly fix Three = Utilities.MathUtils.Three;
    public static readonly fix Four = Utilities.MathUtils.Four;
    public static readonly fix ZeroOne = Utilities.MathUtils.ZeroOne;
    public static readonly fix ZeroZeroOne = Utilities.MathUtils.ZeroZeroOne;
    public static readonly fix ZeroZeroZeroOne = Utilities.MathUtils.ZeroZeroZeroOne;
    public static readonly fix ZeroTwo = Utilities.MathUtils.ZeroTwo;
    public static readonly fix ZeroOneFive = Utilities.MathUtils.ZeroOneFive;
    public static readonly fix ZeroFour = Utilities.MathUtils.ZeroFour;
    public static readonly fixQuaternion Angle90 = Utilities.MathUtils.Angle90;
    public static readonly fixQuaternion AngleN90 = Utilities.MathUtils.AngleN90;

    public static Vector3 To3(fix2 pos) => new(pos.x, 0f, pos.y);
    public static Vector3 To3(fix2 pos, bool xy) => xy ? new(pos.x, pos.y, 0f) : To3(pos);
    public static Vector3 To3(fix2 pos, in fix y) => new(pos.x, y, pos.y);
    public static Vector3 To3(fix v) => new((float)v);
    public static Vector3 To3(in Vector2 pos) => new(pos.X, 0f, pos.Y);
    public static Vector3 To3(in Vector2 pos, float elevation) => new(pos.X, elevation, pos.Y);
    public static Vector3 To3(in Vector2 pos, bool xy) => xy ? new(pos.X, pos.Y, 0f) : To3(pos);

    public static Vector2 To2(in Vector3 pos) => new(pos.X, pos.Z);
    public static Vector2 To2(in Vector3 pos, bool xy) => xy ? new(pos.X, pos.Y) : To2(pos);
    public static fix2 To2(fix3 value) => new(value.x, value.z);
    public static fix2 To2(fix value) => new(value);
    public static fix2 To2(float value) => new((fix)value);

    public static float GetAngle(in Vector2 vec) => MathF.Atan2(vec.Y, vec.X);
    public static fix GetAngle(in fix2 vec2) => fix.Atan2(vec2.y, vec2.x);

    public static float ToDegree(float radian) => radian * Utilities.MathUtils.DegreesPerRadian;

    /// <summary>For the presentation; the logic's own form takes the angle by value.</summary>
    public static float ToDegree(in fix value) => ToDegree((float)value);

    public static fix ToDegree(fix radian) => radian * F64.C180OverPi;

    public static fix ToRadian(fix degree) => degree * F64.CPiOver180;
    public static fix ToRadian(float degree) => ToRadian((fix)degree);
    public static fix ToRadian(int degree) => ToRadian((fix)degree);

    public static int ToWfb(float f) => (int)(f * Wfb);
    public static int ToWfb(fix f) => fix.FloorToInt(f * Wfb);
    public static fix FromWfb(int wfb) => (fix)wfb / Wfb;

    /// <summary>Speeds are given in tenths.</summary>
    public static fix ToSpeed(in fix val) => val / Ten;
    public static fix ToSpeed(int val) => (fix)val / Ten;
    public static fix ToSpeed(float val) => (fix)val / Ten;

    public static bool IsValid(fix value) => value != Invalid;
    public static bool IsValid(fix2 value) => IsValid(value.x) && IsValid(value.y);

    public static fix2 Rotate(in fix2 pos2d, fix radian) =>
        radian == fix.Zero ? pos2d : Rotate(pos2d, fix.FastCos(radian), fix.FastSin(radian));

    public static fix2 Rotate(in fix2 pos2d, in fix cs, in fix sn) =>
        new(pos2d.x * cs - pos2d.y * sn, pos2d.x * sn + pos2d.y * cs);

    public static Vector2 Rotate(in Vector2 pos2d, float radian)
    {
        math.sincos(radian, out float s, out float c);
        return new(pos2d.X * c - pos2d.Y * s, pos2d.X * s + pos2d.Y * c);
    }

    public static fix2 RotateAround(in fix2 pos, in fix2 pivot, in fix radian) => pivot + Rotate(pos - pivot, radian);

    public static fix2 AngleToDir(fix radian) => Rotate(fix2.right, radian);
    public static Vector2 AngleToDir(float radian) => Rotate(Vector2.UnitX, radian);

    /// <summary>A point on the unit circle; one draw.</summary>
    public static fix2 RandomInUnitCircle(FixRandom random) => AngleToDir(random.NextFix(-fix.Pi, fix.Pi));

    /// <summary>Between nothing and a full turn; a full turn stays one.</summary>
    public static fix NormalizeRadian(fix radian)
    {
        while (radian > fix.PiTimes2)
            radian -= fix.PiTimes2;
        while (radian < fix.Zero)
            radian += fix.PiTimes2;
        return radian;
    }

    public static float NormalizeRadian(float radian)
    {
        while (radian > TwoPi)
            radian -= TwoPi;
        while (radian < 0f)
            radian += TwoPi;
        return radian;
    }

    /// <summary>Strictly inside the arc that runs from min toward growing angles up to max.</summary>
    public static bool AngleBetween(in fix angle, in fix min, in fix max)
    {
        fix low = NormalizeRadian(min);
        fix high = NormalizeRadian(max);
        while (high < low)
            high += fix.PiTimes2;
        fix a = NormalizeRadian(angle);
        while (a < low)
            a += fix.PiTimes2;
        return low < a && a < high;
    }

    /// <summary>
    /// The direction of member <paramref name="i"/> of a fan in degrees: below 0 from the centre outwards, up to 360
    /// from edge to edge, beyond that in the opposite order. Single precision is part of the rule.
    /// </summary>
    public static fix GetSplitAngleDegree(int i, int count, int angleTotalDegree)
    {
        if (count == 1)
            return fix.Zero;

        int total = angleTotalDegree < 0 ? -angleTotalDegree : angleTotalDegree;
        bool beyondFullTurn = angleTotalDegree > 360;
        if (beyondFullTurn)
            total %= 360;

        // A closed circle doesn't repeat its first direction.
        float step = (float)total / (total % 360 == 0 ? count : count - 1);
        if (angleTotalDegree < 0)
        {
            float middle = count % 2 != 0 ? 0.5f : 0f;
            float side = i % 2 != 0 ? 1f : -1f;
            return step * (middle + (i / 2 + 0.5f) * side);
        }
        if (beyondFullTurn)
            return total * 0.5f - step * i;
        return -total * 0.5f + step * i;
    }

    public static Quaternion AngleToQuaternion(float angle) => AngleToQuaternion(angle, Vector3.UnitY);

    public static Quaternion AngleToQuaternion(float angle, bool xy) =>
        AngleToQuaternion(angle, xy ? -Vector3.UnitZ : Vector3.UnitY);

    public static Quaternion AngleToQuaternion(float angle, Vector3 axis)
    {
        if (angle == 0f)
            return Quaternion.Identity;
        Vector3 radians = axis * -ToDegree(angle) * 0.017453292f;
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    public static Quaternion DirToQuaternion(Vector2 dir) => AngleToQuaternion(GetAngle(dir));

    /// <summary>1 for headings of the first half turn, -1 for the others.</summary>
    public static float GetAngleSign(float degree) => 180f - (degree + 360f) % 360f > 0f ? 1f : -1f;

    public static float GetAngleSign(in Quaternion rotation)
    {
        float yaw = MathF.Atan2(
            2f * (rotation.W * rotation.Y + rotation.X * rotation.Z),
            1f - 2f * (rotation.X * rotation.X + rotation.Y * rotation.Y));
        return GetAngleSign(ToDegree(yaw));
    }

    // Vectors are rows here, so the translation stands in the last row.
    public static Matrix4x4 TranslateScale(Vector3 pos, Vector3 scale) =>
        Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(pos);

    public static Matrix4x4 TranslateScale(Vector3 pos, float scale) => TranslateScale(pos, new Vector3(scale));
}

using Fix = fix;

// Plane angles are radians from +x toward +y.
public static partial class fixMath
{
    private const long ALMOST = 429496;

    public static fix Pi => Fix.Pi;
    public static fix TwoPi => Fix.PiTimes2;
    public static fix PiOver2 => Fix.PiOver2;
    public static fix PiOver4 => Fix.FromRaw(3373259426);
    public static fix Angle2DRight => Fix.Zero;
    public static fix Angle2DUp => Fix.PiOver2;
    public static fix Angle2DLeft => Fix.Pi;
    public static fix Angle2DDown => Fix.Pi + Fix.PiOver2;

    public static bool samesign(fix a, fix b) => Fix.Sign(a) == Fix.Sign(b);

    /// <summary>The lower bound first: with both the wrong way round the result depends on the value.</summary>
    public static fix Clamp(fix value, fix min, fix max) => value < min ? min : value > max ? max : value;

    public static fix rad(fix degrees) => degrees * F64.CPiOver180;

    public static fix deg(fix radians) => radians * F64.C180OverPi;

    public static bool almostEqual(fix a, fix b) => almostEqual(a, b, Fix.FromRaw(ALMOST));

    public static bool almostEqual(fix a, fix b, fix epsilon) => Fix.Abs(a - b) < epsilon;

    public static fix IEEERemainder(fix dividend, fix divisor) => dividend - divisor * Fix.Round(dividend / divisor);

    public static fix WrapAngle(fix angle)
    {
        fix wrapped = IEEERemainder(angle, TwoPi);
        if (wrapped < -Pi)
            return wrapped + TwoPi;
        return wrapped >= Pi ? wrapped - TwoPi : wrapped;
    }

    public static fix repeat(fix t, fix length)
    {
        fix value = t - Fix.Floor(t / length) * length;
        if (value > length)
            value = length;
        return value < Fix.Zero ? Fix.Zero : value;
    }

    /// <summary>The shorter way from one angle to the other, with its sign.</summary>
    public static fix distanceAngle(fix current, fix target)
    {
        fix angle = repeat(target - current, TwoPi);
        return angle > Pi ? angle - TwoPi : angle;
    }

    public static fix moveTowards(fix current, fix target, fix maxDistanceDelta)
    {
        fix difference = target - current;
        if (difference == Fix.Zero)
            return target;
        fix direction = sign(difference);
        return difference * direction <= maxDistanceDelta ? target : current + direction * maxDistanceDelta;
    }

    public static fix2 moveTowards(fix2 current, fix2 target, fix maxDistanceDelta)
    {
        fix2 difference = target - current;
        fix squared = lengthsq(difference);
        if (squared == Fix.Zero || squared <= maxDistanceDelta * maxDistanceDelta)
            return target;
        return current + difference / Fix.Sqrt(squared) * maxDistanceDelta;
    }

    public static fix moveTowardsAngle(fix current, fix target, fix maxDelta)
    {
        fix distance = distanceAngle(current, target);
        if (-maxDelta < distance && distance < maxDelta)
            return target;
        return moveTowards(current, current + distance, maxDelta);
    }

    public static fix2 rotate(fix2 v, fix radians)
    {
        fix s = Fix.Sin(radians);
        fix c = Fix.Cos(radians);
        return new(c * v.x - s * v.y, s * v.x + c * v.y);
    }

    public static fix2 rotateTowards(fix2 currentVector, fix targetAngle, fix maxDeltaAngle)
    {
        fix angle = angle2d(currentVector);
        return rotate(currentVector, moveTowardsAngle(angle, targetAngle, maxDeltaAngle) - angle);
    }

    /// <summary>A vector without direction takes the smallest length along +x.</summary>
    public static fix2 clampLength(fix2 v, fix min, fix max)
    {
        fix length = fixMath.length(v);
        return length <= Fix.Epsilon ? new(min, Fix.Zero) : ClampedLength(length, min, max) * (v / length);
    }

    public static fix3 clampLength(fix3 v, fix min, fix max)
    {
        fix length = fixMath.length(v);
        return length <= Fix.Epsilon ? new(min, Fix.Zero, Fix.Zero) : ClampedLength(length, min, max) * (v / length);
    }

    private static fix ClampedLength(fix length, fix min, fix max)
    {
        fix clamped = length > max ? max : length;
        return clamped < min ? min : clamped;
    }

    public static fix lengthmanhattan(fix2 v) => Fix.Abs(v.x) + Fix.Abs(v.y);
    public static fix lengthmanhattan(fix3 v) => Fix.Abs(v.x) + Fix.Abs(v.y) + Fix.Abs(v.z);
    public static fix lengthmanhattan(fix4 v) => Fix.Abs(v.x) + Fix.Abs(v.y) + Fix.Abs(v.z) + Fix.Abs(v.w);

    public static fix distancemanhattan(fix x, fix y) => Fix.Abs(y - x);
    public static fix distancemanhattan(fix2 x, fix2 y) => lengthmanhattan(y - x);
    public static fix distancemanhattan(fix3 x, fix3 y) => lengthmanhattan(y - x);
    public static fix distancemanhattan(fix4 x, fix4 y) => lengthmanhattan(y - x);

    public static fix angle2d(fix2 v) => Fix.Atan2(v.y, v.x);

    public static fix angle2d(fixQuaternion q) => fixQuaternion.EulerZ(q);

    public static fix fsin(fix x) => Fix.FastSin(x);
    public static fix fcos(fix x) => Fix.FastCos(x);
    public static fix fatan2(fix y, fix x) => Fix.FastAtan2(y, x);
}

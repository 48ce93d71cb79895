namespace CSCommon.Motion;

/// <summary>
/// An arc on the ground: x runs evenly from start to end, z follows a parabola whose apex lies above the higher end.
/// </summary>
public class Parabola
{
    private fix _a;
    private fix _b;
    private fix _c;
    private fix _startX;
    private fix _distanceX;
    private fix _xPercent;
    private fix _height;

    public fix XPercent => _xPercent;

    public fix Height => _height;

    public void Reset(fix3 start, fix3 end, fix waveXInPercentage, fix waveHeight)
    {
        if (fix.Abs(start.x - end.x) < MathUtils.ZeroZeroOne)
            end.x += MathUtils.ZeroOne;
        if (waveXInPercentage == fix.Zero)
            waveXInPercentage = MathUtils.ZeroOne;

        _startX = start.x;
        _xPercent = waveXInPercentage;
        _height = waveHeight;
        _distanceX = end.x - start.x;

        fix x1 = start.x, z1 = start.z, x3 = end.x, z3 = end.z;
        fix x2 = x1 + waveXInPercentage * (x3 - x1);
        fix z2 = waveHeight + fixMath.max(z1, z3);
        fix q1 = x1 * x1, q2 = x2 * x2, q3 = x3 * x3;

        // z = a x² + b x + c through start, apex and end.
        _b = ((z1 - z2) * (q1 - q3) - (z1 - z3) * (q1 - q2)) / OneForZero((x1 - x2) * (q1 - q3) - (x1 - x3) * (q1 - q2));
        _a = ((z1 - z3) - (x1 - x3) * _b) / OneForZero(q1 - q3);
        _c = (z1 - x1 * (x1 * _a)) - x1 * _b;
    }

    private static fix OneForZero(fix divisor) => divisor == fix.Zero ? fix.One : divisor;

    /// <summary>The point at a fraction of the way; fractions below 0 lead backwards.</summary>
    public fix3 GetPoint(fix percentage)
    {
        if (percentage > fix.One)
            percentage = fix.One;
        fix x = _startX + percentage * _distanceX;
        return new fix3(x, fix.Zero, ((_a * x) * x + _b * x) + _c);
    }
}

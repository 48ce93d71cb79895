using System.Numerics;

namespace ClientOnly.Movement;

/// <summary>An arc in the ground plane, which looks like a flight from above. It is fitted around its start, where floats are exact.</summary>
public sealed class Parabola
{
    private const float LeastWidth = 0.01f;

    private float _a, _b;
    private Vector3 _start;
    private float _distanceX;

    /// <param name="waveXInPercentage">The part of the way at which the arc is highest.</param>
    /// <param name="waveHeight">How far above the higher end that is.</param>
    public void Reset(Vector3 start, Vector3 end, float waveXInPercentage, float waveHeight)
    {
        if (float.Abs(start.X - end.X) < LeastWidth)
            end.X += 0.1f;
        if (waveXInPercentage == 0f)
            waveXInPercentage = 0.1f;
        _start = start;
        _distanceX = end.X - start.X;
        float endZ = end.Z - start.Z;
        float waveX = waveXInPercentage * _distanceX;
        float waveZ = float.Max(0f, endZ) + waveHeight;
        // z = a x² + b x goes through the highest point and the end.
        float denominator = _distanceX * waveX * (_distanceX - waveX);
        _b = denominator == 0f ? 0f : (waveZ * _distanceX * _distanceX - endZ * waveX * waveX) / denominator;
        _a = (endZ - _b * _distanceX) / (_distanceX * _distanceX);
    }

    public Vector3 GetPoint(float percentage)
    {
        float x = float.Min(percentage, 1f) * _distanceX;
        return new(_start.X + x, 0f, _start.Z + (_a * x + _b) * x);
    }
}

using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A way through points, measured so that equal shares are equally long.</summary>
internal sealed class TweenPath
{
    private const int Resolution = 10;

    private readonly Vector3[] _places;
    private readonly float[] _lengths;

    public TweenPath(Vector3 start, Vector3[] stops, PathKind kind)
    {
        Vector3[] points = [start, .. stops];
        int parts = kind == PathKind.Linear ? 1 : Resolution;
        _places = new Vector3[(points.Length - 1) * parts + 1];
        _lengths = new float[_places.Length];
        _places[0] = start;
        for (int i = 1; i < _places.Length; i++)
        {
            _places[i] = Point(points, (i - 1) / parts, ((i - 1) % parts + 1f) / parts, kind);
            _lengths[i] = _lengths[i - 1] + Vector3.Distance(_places[i - 1], _places[i]);
        }
    }

    public Vector3 At(float share)
    {
        float length = share * _lengths[^1];
        if (length <= 0f)
            return _places[0];
        for (int i = 1; i < _places.Length; i++)
        {
            if (_lengths[i] >= length && _lengths[i] > _lengths[i - 1])
                return Vector3.Lerp(_places[i - 1], _places[i], (length - _lengths[i - 1]) / (_lengths[i] - _lengths[i - 1]));
        }
        return _places[^1];
    }

    private static Vector3 Point(Vector3[] points, int segment, float t, PathKind kind)
    {
        Vector3 from = points[segment], to = points[segment + 1];
        if (kind == PathKind.Linear)
            return Vector3.Lerp(from, to, t);
        // Beyond the ends the way goes straight on.
        Vector3 before = segment > 0 ? points[segment - 1] : from + from - to;
        Vector3 after = segment + 2 < points.Length ? points[segment + 2] : to + to - from;
        return 0.5f * (2f * from + (to - before) * t + (2f * before - 5f * from + 4f * to - after) * (t * t)
            + (3f * from - before - 3f * to + after) * (t * t * t));
    }
}

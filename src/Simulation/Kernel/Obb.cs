namespace CSCommon.Common;

/// <summary>A rectangle on the ground with any rotation. Two that only touch don't overlap.</summary>
public sealed class Obb
{
    private static readonly fix Half = fix.Half;

    private readonly fix2[] _axis = new fix2[2];
    private fix2 _center;
    private fix2 _extents;
    private fix _radians;
    private fix _width;
    private fix _height;

    public fix2 Center => _center;
    public fix Width => _width;
    public fix Height => _height;
    public fix Radians => _radians;

    public void Reset(fix2 center, fix width, fix height, fix radians)
    {
        if (radians == _radians && center == _center && width == _width && height == _height)
            return;
        _center = center;
        _width = width;
        _height = height;
        _extents = new(width * Half, height * Half);
        _radians = radians;
        fix cos = fixMath.cos(radians);
        fix sin = fixMath.sin(radians);
        _axis[0] = new(cos, sin);
        _axis[1] = new(-sin, cos);
    }

    /// <summary>Half the length of the rectangle's shadow on a direction.</summary>
    public fix GetProjectionRadius(fix2 axis) =>
        _extents.x * fixMath.abs(fixMath.dot(axis, _axis[0])) + _extents.y * fixMath.abs(fixMath.dot(axis, _axis[1]));

    public bool IsCollision(Obb other)
    {
        fix2 distance = _center - other._center;
        return !IsApart(other, distance, _axis[0]) && !IsApart(other, distance, _axis[1])
            && !IsApart(other, distance, other._axis[0]) && !IsApart(other, distance, other._axis[1]);
    }

    private bool IsApart(Obb other, fix2 distance, fix2 axis) =>
        fixMath.abs(fixMath.dot(distance, axis)) >= GetProjectionRadius(axis) + other.GetProjectionRadius(axis);
}

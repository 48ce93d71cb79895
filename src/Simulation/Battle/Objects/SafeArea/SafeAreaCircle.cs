/*
 * Answers the safe area's questions for a circle fixed at the map centre. InitSafeArea sets the
 * first radius at once; EnterNextSafeArea records the start and the difference, and the base
 * class's Update then calls Change with a growing share until the target is reached. SetRadius
 * keeps radius and diameter in step, and the inside tests share IsOutside.
 */
namespace CSCommon.SafeArea;

/// <summary>A round area. It stays in the middle of the map and only changes its radius.</summary>
public class SafeAreaCircle(SafeAreaProxy safeAreaProxy, Action reachedNextSafeArea)
    : SafeAreaShape(safeAreaProxy, reachedNextSafeArea), ISafeAreaShape
{
    private fix2 _size;
    private fix _radius;
    private fix _lastRadius;
    private fix _radiusOffset;

    /// <summary>The diameter on both axes.</summary>
    public fix2 Size => _size;

    public fix Radius => _radius;

    /// <summary>The radius when the current phase began.</summary>
    public fix LastRadius => _lastRadius;

    public void InitSafeArea(SafeAreaData data)
    {
        _center = MapCenter;
        _lastRadius = data.Radius;
        SetRadius(data.Radius);
    }

    public void EnterNextSafeArea(SafeAreaData data)
    {
        BeginTransition();
        _lastRadius = _radius;
        // Negative while shrinking: from 50 to 30 it is -20, so a share of 0.25 gives 45. Starting
        // from the present radius avoids a jump when a phase begins before the last one has ended.
        _radiusOffset = data.Radius - _radius;
    }

    protected override void Change(fix share) => SetRadius(_lastRadius + share * _radiusOffset);

    private void SetRadius(fix radius)
    {
        _radius = radius;
        _size = new fix2(radius * fix.Two);
    }

    /// <summary>
    /// Compares squares to spare a root. With an area radius of 10 and a disc of 2 the reach is 8,
    /// and a squared distance of exactly 64 still counts as inside.
    /// </summary>
    private bool IsOutside(fix3 point, fix radius, out fix distanceSquared)
    {
        distanceSquared = (point - _center).lengthSquared;
        fix reach = _radius - radius;
        return distanceSquared > reach * reach;
    }

    public bool IsInSafeArea(fix3 point, fix radius, bool ignoreMapSize) =>
        !IsOutside(point, radius, out _) && IsInMap(point, radius, ignoreMapSize);

    /// <summary>
    /// With an area radius of 10, a disc of 2 at distance 9 sticks out by 9 - 8 = 1, a quarter of
    /// its diameter.
    /// </summary>
    public fix Intersect(fix3 point, fix radius) =>
        IsOutside(point, radius, out fix distanceSquared)
            ? Share(fixMath.sqrt(distanceSquared) - (_radius - radius), radius)
            : fix.Zero;

    public bool IsIntersect(RectFix area)
    {
        // Per axis, the gap between the circle's centre and the rectangle's nearest edge. Negative
        // gaps mean overlap on that axis and are raised to zero, so the rest measures the distance
        // to the nearest point.
        fix2 way = fixMath.abs(new fix2(_center.x, _center.z) - area.center) - area.size * fix.Half;
        return fix2.Max(way, fix2.zero).lengthSquared <= _radius * _radius;
    }

    public bool OutOfSafeArea(fix3 point, fix radius, out fix3 direction)
    {
        // The circle goes first: the map's border is asked about just when the disc lies within
        // the circle.
        direction = (IsOutside(point, radius, out _) ? point - _center : Map.OutOfMap(point, radius)).normalized;
        return direction != fix3.zero;
    }

    public fix GetMinDistance(fix3 point) => (point - _center).length - _radius;

    public fix3 GetDirectionToSafeArea(fix3 point) => (_center - point).normalized;

    // Even steps of the distance: points gather towards the centre.
    public fix3 GetPointInSafeArea(fix edge)
    {
        fix distance = Random.Random01() * (_radius - edge);
        return PointAt(distance, Random.Random01() * fix.PiTimes2, edge);
    }

    public bool GetPointInSafeArea(fix edge, fix minRange, out fix3 result)
    {
        result = default;
        fix distance = Random.NextFix(minRange, _radius - edge);
        // On false the result stays the default point and no angle is drawn.
        if (distance < fix.Zero)
            return false;
        result = PointAt(distance, Random.Random01() * fix.PiTimes2, edge);
        return true;
    }

    private fix3 PointAt(fix distance, fix angle, fix edge) => Map.Clamp(
        new fix3(_center.x + distance * fixMath.cos(angle), _center.y, _center.z + distance * fixMath.sin(angle)), edge);
}

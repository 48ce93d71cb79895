/*
 * Answers the safe area's questions for a rectangle aligned with the x and z axes.
 * EnterNextSafeArea stores the present half size and centre together with the differences to the
 * next ones, and the base class's Update drives Change, which blends both by the same share.
 * SetHalfSize then refreshes the cached borders that the inside and overlap tests read. In the
 * two-part sizes, y stands for the z axis.
 */
namespace CSCommon.SafeArea;

/// <summary>A rectangular area. Its centre moves as far as it takes to keep the borders that a phase names.</summary>
public class SafeAreaRectangle(SafeAreaProxy safeAreaProxy, Action reachedNextSafeArea)
    : SafeAreaShape(safeAreaProxy, reachedNextSafeArea), ISafeAreaShape
{
    private fix _xMin;
    private fix _zMin;
    private fix _xMax;
    private fix _zMax;
    private fix3 _lastCenter;
    private fix3 _centerOffset;
    private fix2 _halfSize;
    private fix2 _size;
    private fix2 _lastHalfSize;
    private fix2 _sizeOffset;
    /// <summary>
    /// None means that the centre stays put; _lastCenter and _centerOffset are then neither set nor
    /// read.
    /// </summary>
    private SafeAreaData.DirectionEnum _direction;

    public fix2 Size => _size;

    /// <summary>The size when the current phase began.</summary>
    public fix2 LastSize => _lastHalfSize * fix.Two;

    public void InitSafeArea(SafeAreaData data)
    {
        // The centre must be set before SetHalfSize, which derives the borders from it.
        _center = MapCenter;
        _lastHalfSize = data.Size * fix.Half;
        SetHalfSize(_lastHalfSize);
    }

    public void EnterNextSafeArea(SafeAreaData data)
    {
        BeginTransition();
        _lastHalfSize = _halfSize;
        // Half the size change, negative while shrinking. SetNextCenter reads it together with
        // _direction, so both must be set before that call.
        _sizeOffset = data.Size * fix.Half - _halfSize;
        _direction = data.Direction;
        SetNextCenter();
    }

    private void SetNextCenter()
    {
        if (_direction == SafeAreaData.DirectionEnum.None)
            return;
        _lastCenter = _center;
        fix3 target = new(
            Next(_center.x, _sizeOffset.x, SafeAreaData.DirectionEnum.Left, SafeAreaData.DirectionEnum.Right),
            _center.y,
            Next(_center.z, _sizeOffset.y, SafeAreaData.DirectionEnum.Up, SafeAreaData.DirectionEnum.Down));
        _centerOffset = target - _center;
    }

    /// <summary>
    /// Moving the centre by the change in half size holds one border still. With centre 50 and half
    /// size going from 20 to 15, keeping the smaller border gives centre 45, and 45 - 15 equals 50
    /// - 20. Naming both borders or neither leaves the centre where it is.
    /// </summary>
    private fix Next(fix center, fix offset, SafeAreaData.DirectionEnum keepsSmaller, SafeAreaData.DirectionEnum keepsLarger)
    {
        bool smaller = (_direction & keepsSmaller) != 0;
        bool larger = (_direction & keepsLarger) != 0;
        if (smaller == larger)
            return center;
        return smaller ? center + offset : center - offset;
    }

    protected override void Change(fix share)
    {
        // The centre moves before SetHalfSize so that the borders use the new position. As both
        // follow the same share, a kept border stands still during the whole transition.
        if (_direction != SafeAreaData.DirectionEnum.None)
            _center = _lastCenter + _centerOffset * share;
        SetHalfSize(_lastHalfSize + _sizeOffset * share);
    }

    private void SetHalfSize(fix2 halfSize)
    {
        _halfSize = halfSize;
        _size = halfSize * fix.Two;
        UpdateBorder(halfSize);
    }

    private void UpdateBorder(fix2 halfSize)
    {
        _xMin = _center.x - halfSize.x;
        _zMin = _center.z - halfSize.y;
        _xMax = _center.x + halfSize.x;
        _zMax = _center.z + halfSize.y;
    }

    public bool IsInSafeArea(fix3 point, fix radius, bool ignoreMapSize)
    {
        // A disc that just touches the border is still inside.
        if (point.x - radius < _xMin || _xMax < point.x + radius || point.z - radius < _zMin || _zMax < point.z + radius)
            return false;
        return IsInMap(point, radius, ignoreMapSize);
    }

    public fix Intersect(fix3 point, fix radius)
    {
        fix x = fixMath.max(_xMin - (point.x - radius), (point.x + radius) - _xMax);
        fix z = fixMath.max(_zMin - (point.z - radius), (point.z + radius) - _zMax);
        // Takes the axis with the larger overshoot instead of adding them: a disc of radius 2 that
        // is 1 out on x and 0.5 out on z gives 1 / 4 = 0.25.
        fix outside = fixMath.max(x, z);
        return outside <= fix.Zero ? fix.Zero : Share(outside, radius);
    }

    /// <summary>
    /// Rectangles that merely touch count as meeting.
    /// </summary>
    public bool IsIntersect(RectFix area) =>
        _xMax >= area.x && area.XMax >= _xMin && _zMax >= area.y && area.YMax >= _zMin;

    /// <summary>Touching the border counts as crossing it here.</summary>
    public bool OutOfSafeArea(fix3 point, fix radius, out fix3 direction)
    {
        // Starts with the map's answer; each axis on which the area's border is crossed then
        // overwrites it, and other axes keep the map's value. If a disc reaches both borders of an
        // axis, the smaller side wins.
        direction = Map.OutOfMap(point, radius);
        if (_xMin >= point.x - radius)
            direction.x = -fix.One;
        else if (point.x + radius >= _xMax)
            direction.x = fix.One;
        if (_zMin >= point.z - radius)
            direction.z = -fix.One;
        else if (point.z + radius >= _zMax)
            direction.z = fix.One;
        direction = direction.normalized;
        return direction != fix3.zero;
    }

    /// <summary>
    /// The larger overshoot of the two axes, so beyond a corner it is less than the straight
    /// distance: 3 out on x and 4 out on z gives 4.
    /// </summary>
    public fix GetMinDistance(fix3 point) =>
        fixMath.max(fix.Abs(_center.x - point.x) - _halfSize.x, fix.Abs(_center.z - point.z) - _halfSize.y);

    /// <summary>Along the axis on which the point is farther from the centre.</summary>
    public fix3 GetDirectionToSafeArea(fix3 point)
    {
        fix3 way = _center - point;
        // Equal distances choose the z axis.
        return fix.Abs(way.x) > fix.Abs(way.z)
            ? new fix3(fix.Sign(way.x), fix.Zero, fix.Zero)
            : new fix3(fix.Zero, fix.Zero, fix.Sign(way.z));
    }

    /// <summary>The half size that keeps one and a half edges to the border.</summary>
    private bool HasRoom(fix edge, out fix margin, out fix2 room)
    {
        // An edge of 2 gives a margin of 3, so a half size of 10 leaves room for 7 on either side
        // of the centre.
        margin = edge + edge * fix.Half;
        room = _halfSize - new fix2(margin);
        return room.x > fix.Zero && room.y > fix.Zero;
    }

    public fix3 GetPointInSafeArea(fix edge)
    {
        // Too small an area yields its centre without a random draw.
        if (!HasRoom(edge, out fix margin, out fix2 room))
            return _center;
        fix x = _center.x + Random.NextFix(-room.x, room.x);
        fix z = _center.z + Random.NextFix(-room.y, room.y);
        return Map.Clamp(new fix3(x, fix.Zero, z), margin);
    }

    public bool GetPointInSafeArea(fix edge, fix minRange, out fix3 result)
    {
        // The centre is also what the caller gets along with false.
        result = _center;
        if (!HasRoom(edge, out fix margin, out fix2 room))
            return false;
        fix x = Away(room.x);
        fix z = Away(room.y);
        result = Map.Clamp(new fix3(_center.x + x, fix.Zero, _center.z + z), margin);
        return true;

        // Draws an offset and pushes it outwards by minRange: with half 10 and minRange 4 the
        // range is 6, so 3 becomes 7 and -2 becomes -6. Zero goes to the negative side. Both axes
        // keep the distance separately, so before clamping the points fall into the four corner
        // regions.
        fix Away(fix half)
        {
            fix range = half - minRange;
            fix offset = Random.NextFix(-range, range);
            return offset > fix.Zero ? offset + minRange : offset - minRange;
        }
    }
}

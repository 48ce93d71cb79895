/// <summary>An axis-aligned box on the ground plane. Nothing keeps the corners in order.</summary>
public struct GroundBox
{
    /// <summary>
    /// Read as the corner with the smaller x and y. If the corners are swapped on an axis, no point
    /// counts as inside.
    /// </summary>
    public fix2 lowerBound;
    public fix2 upperBound;

    public readonly fix2 GetCenter() => fix.Half * (lowerBound + upperBound);

    /// <summary>
    /// Half the size: a box from (0, 0) to (4, 2) gives (2, 1). Swapped corners give negative
    /// extents.
    /// </summary>
    public readonly fix2 GetExtents() => fix.Half * (upperBound - lowerBound);

    public readonly fix GetPerimeter()
    {
        fix2 size = upperBound - lowerBound;
        return fix.Two * (size.x + size.y);
    }

    /// <summary>
    /// Grows this box in place. A default box is not empty but a point at the origin, so combining
    /// into one takes in the origin too.
    /// </summary>
    public void Combine(in GroundBox aabb)
    {
        lowerBound = min(lowerBound, aabb.lowerBound);
        upperBound = max(upperBound, aabb.upperBound);
    }

    /// <summary>
    /// Overwrites this box without regard to its old bounds. Both corners are computed before
    /// either is stored, so an argument may be this very box.
    /// </summary>
    public void Combine(in GroundBox aabb1, in GroundBox aabb2) =>
        (lowerBound, upperBound) = (min(aabb1.lowerBound, aabb2.lowerBound), max(aabb1.upperBound, aabb2.upperBound));

    public readonly bool Contains(in GroundBox aabb) =>
        aabb.lowerBound.x >= lowerBound.x && aabb.lowerBound.y >= lowerBound.y
        && upperBound.x >= aabb.upperBound.x && upperBound.y >= aabb.upperBound.y;

    /// <summary>The border belongs to the box.</summary>
    public readonly bool Contains(fix2 point) =>
        point.x >= lowerBound.x && point.y >= lowerBound.y && upperBound.x >= point.x && upperBound.y >= point.y;

    /// <summary>Boxes that only touch intersect.</summary>
    public readonly bool Intersects(in GroundBox aabb)
    {
        // A positive component is a gap on that axis, and one gap is enough to part the boxes.
        fix2 d1 = aabb.lowerBound - upperBound;
        fix2 d2 = lowerBound - aabb.upperBound;
        return d1.x <= fix.Zero && d1.y <= fix.Zero && d2.x <= fix.Zero && d2.y <= fix.Zero;
    }

    public static fix2 min(in fix2 a, in fix2 b) => fix2.Min(a, b);

    public static fix2 max(in fix2 a, in fix2 b) => fix2.Max(a, b);

    /// <summary>Fixed-point numbers are always finite.</summary>
    public static (bool x, bool y) isfinite(in fix2 a) => (true, true);

    public static bool IsValid(in fix2 a) => isfinite(a) is (true, true);

    /// <summary>
    /// Only the order of the corners decides, since isfinite is constant; a box without size is
    /// valid.
    /// </summary>
    public readonly bool IsValid()
    {
        fix2 size = upperBound - lowerBound;
        return size.x >= fix.Zero && size.y >= fix.Zero && IsValid(lowerBound) && IsValid(upperBound);
    }

    /// <summary>
    /// Scales about the origin, not the centre: 1 to 3 times 2 is 2 to 6. A negative factor swaps
    /// the corners.
    /// </summary>
    public static GroundBox operator *(in GroundBox bound, fix scale) =>
        new() { lowerBound = bound.lowerBound * scale, upperBound = bound.upperBound * scale };

    public static GroundBox operator *(in GroundBox bound, fix2 scale) =>
        new() { lowerBound = bound.lowerBound * scale, upperBound = bound.upperBound * scale };

    /// <summary>
    /// The union, not a sum of corners; a is a copy, so the caller's box stays as it is.
    /// </summary>
    public static GroundBox operator +(GroundBox a, in GroundBox b)
    {
        a.Combine(b);
        return a;
    }
}

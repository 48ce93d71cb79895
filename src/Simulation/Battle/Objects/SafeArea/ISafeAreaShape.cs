namespace CSCommon.SafeArea;

/// <summary>The playable part of a battlefield; what lies outside is poison.</summary>
public interface ISafeAreaShape
{
    /// <summary>The first area, in the middle of the map.</summary>
    void InitSafeArea(SafeAreaData data);

    /// <summary>Begins to change from the present area to the next one.</summary>
    void EnterNextSafeArea(SafeAreaData data);

    void Update(fix deltaTime);

    /// <summary>The share of a disc's diameter that sticks out, from 0 to 1.</summary>
    fix Intersect(fix3 point, fix radius);

    /// <summary>Whether a rectangle meets the area.</summary>
    bool IsIntersect(RectFix area);

    /// <summary>Whether a disc crosses the border of the area or of the map, and to which side.</summary>
    bool OutOfSafeArea(fix3 point, fix radius, out fix3 direction);

    /// <summary>Whether a disc lies inside, and inside the map unless that does not matter.</summary>
    bool IsInSafeArea(fix3 point, fix radius, bool ignoreMapSize);

    fix3 GetPointInSafeArea(fix edge);

    /// <summary>A random point away from the centre; false when the area is too small.</summary>
    bool GetPointInSafeArea(fix edge, fix minRange, out fix3 result);

    /// <summary>How far outside the border a point lies; negative inside.</summary>
    fix GetMinDistance(fix3 point);

    fix3 GetDirectionToSafeArea(fix3 point);

    fix3 Center { get; }

    fix2 Size { get; }
}

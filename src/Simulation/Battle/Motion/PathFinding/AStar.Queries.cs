namespace Assets.PathFinding;

// Questions about lines and points of the grid.
public partial class AStar
{
    private const float RayStep = 0.1f;

    /// <summary>
    /// The farthest point along a line before the first blocked cell, looked for every tenth of a unit. A negative
    /// distance leads backwards.
    /// </summary>
    public fix2 Raycast(fix2 current, fix2 direction, fix distance, bool ignoreDynamicBlock)
    {
        fix2 result = current;
        if (distance == fix.Zero)
            return result;
        bool backwards = distance < fix.Zero;
        distance = fix.Abs(distance);

        // The way walked is counted in single precision; the last step ends on the distance.
        for (float t = 0f; distance >= (fix)t; t += RayStep)
        {
            if (distance < (fix)(t + RayStep))
                t = distance;
            fix2 way = direction * (fix)t;
            fix2 point = backwards ? current - way : current + way;
            if (!IsWalkable(point, ignoreDynamicBlock))
                break;
            result = point;
        }
        return result;
    }

    /// <summary>All cells that share a point: four at a corner, two on a line. Places outside the grid count as none.</summary>
    public void GetNodesUnderPoint(fix x, fix y, List<Node?> result)
    {
        result.Clear();
        fix size = _grid?.GridSize ?? fix.Zero;
        bool onX = x % size == fix.Zero;
        bool onY = y % size == fix.Zero;
        if (onX && onY)
            result.Add(GetNode(x - size, y - size));
        if (onY)
            result.Add(GetNode(x, y - size));
        if (onX)
            result.Add(GetNode(x - size, y));
        result.Add(GetNode(x, y));
    }

    /// <summary>The line through two points: y for an x with type 0, else x for a y.</summary>
    public static Func<float, float> GetLineFunction(fix2 startPosition, fix2 endPosition, int type)
    {
        bool asksForY = type == 0;
        if (startPosition.y == endPosition.y)
        {
            float y = startPosition.y;
            return asksForY ? _ => y : throw new ArgumentException("Error");
        }
        if (startPosition.x == endPosition.x)
        {
            float x = startPosition.x;
            return asksForY ? throw new ArgumentException("Error") : _ => x;
        }

        fix a = (startPosition.y - endPosition.y) / (startPosition.x - endPosition.x);
        float b = startPosition.y - a * startPosition.x;
        return asksForY ? x => a * (fix)x + (fix)b : y => (fix)(y - b) / a;
    }
}

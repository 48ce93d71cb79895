/*
 * Holds the planned way of one unit and moves it along, one step per call of MoveToTarget. The way
 * is planned anew when it runs out or grows too old, so a moving target is followed with some
 * delay. While walking, the unit's border and collision checks are off until Stop or EndWay
 * restores them. Reset must run before the object serves another unit.
 */
namespace CSCommon.TowerDefenceAI;

/// <summary>Walks a unit around obstacles. On its way it ignores the map's border and other units.</summary>
public sealed class PathWalker
{
    /// <summary>Seconds until a way is planned anew.</summary>
    private static readonly fix PATH_UPDATE_INTERVAL = fix.One;

    private static readonly fix ArrivalSquared = fix.One;

    private readonly List<fix2> _currentPath = [];
    private int _currentPathIndex;
    private fix _pathUpdateTimer;

    public void Reset()
    {
        _currentPath.Clear();
        _currentPathIndex = 0;
        _pathUpdateTimer = fix.Zero;
    }

    /// <summary>False when no way is known.</summary>
    public bool MoveToTarget(RoleProxy roleProxy, RoleData role, fix3 target, fix deltaTime)
    {
        if (!roleProxy.AStar.IsInit)
            return false;
        _pathUpdateTimer += deltaTime;
        if (_currentPathIndex >= _currentPath.Count || _pathUpdateTimer >= PATH_UPDATE_INTERVAL)
        {
            _pathUpdateTimer = fix.Zero;
            _currentPath.Clear();
            // On failure the unit is not moved and the caller has to steer it.
            if (!roleProxy.AStar.FindPath(new(role.Position.x, role.Position.z), new(target.x, target.z), _currentPath)
                || _currentPath.Count == 0)
            {
                return false;
            }
            _currentPathIndex = 0;
        }
        FollowPath(roleProxy, role);
        return true;
    }

    private void FollowPath(RoleProxy roleProxy, RoleData role)
    {
        role.IgnoreMapLimit = true;
        role.IgnoreCollision = true;
        fix3 way = WayToNextPoint(role);
        // Within one unit of length a point counts as reached. At the last point the unit stops,
        // yet MoveToTarget still returns true, so the caller does not push it further.
        if (way.fastLengthSquared < ArrivalSquared)
        {
            _currentPathIndex++;
            if (_currentPathIndex >= _currentPath.Count)
            {
                Stop(roleProxy, role);
                return;
            }
            way = WayToNextPoint(role);
        }
        role.Speed = roleProxy.GetSpeed(role);
        roleProxy.MoveRole(role, fix.Atan2(way.z, way.x));
    }

    private fix3 WayToNextPoint(RoleData role)
    {
        // The point's y is the z of the world; taking the unit's own height leaves no vertical
        // part.
        fix2 point = _currentPath[_currentPathIndex];
        return new fix3(point.x, role.Position.y, point.y) - role.Position;
    }

    public void Stop(RoleProxy roleProxy, RoleData role)
    {
        roleProxy.StopMove(role, true);
        EndWay(role);
        // The index may stay as it is: with an empty list it is never below the count, so the next
        // call plans anew.
        _currentPath.Clear();
    }

    /// <summary>The unit minds the map and others again.</summary>
    public static void EndWay(RoleData role)
    {
        role.IgnoreMapLimit = false;
        role.IgnoreCollision = false;
    }
}

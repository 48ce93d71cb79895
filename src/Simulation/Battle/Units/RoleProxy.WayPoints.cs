namespace CSCommon.Role;

/// <summary>
/// The way to a monster of the tower defence: straight, and along the monster's own way points once the unit is stuck.
/// </summary>
public partial class RoleProxy
{
    private readonly Dictionary<uint, StuckDetectionData> _stuckDetectionDict = [];

    /// <summary>False when no way leads to the target.</summary>
    public bool MoveRoleToMonster(RoleData role, RoleData target)
    {
        if (target is not MonsterData || target.Group is not MonsterGroupData group
            || !_stage.Mode.GetMoveInfo(group, out MoveByWayPoints.MovementInfo? info)
            || info?.WayPoints is not { Length: > 0 } wayPoints)
        {
            return false;
        }

        StuckDetectionData stuck = StuckDataOf(role);
        if (stuck.LastCheckTime == StuckDetectionData.Restart)
            stuck.LastCheckTime = _stage.Time;
        bool isStuck = CheckAndUpdateStuckStatus(role, wayPoints);
        if (!isStuck)
        {
            if (!stuck.IsUsingWayPoints)
                MoveStraight(role, target);
            return true;
        }
        if (!stuck.IsUsingWayPoints)
        {
            stuck.IsUsingWayPoints = true;
            stuck.WayPointMoveStartTime = _stage.Time;
        }
        int start = FindNearestWayPointIndex(role, wayPoints, true);
        if (start < 0)
            return false;
        if (!stuck.UsedWayPointIndices.Contains(start))
            stuck.UsedWayPointIndices.Add(start);
        MoveAlongWayPoints(role, wayPoints, start, info.WayPointIndex, target);
        return true;
    }

    public bool CheckAndUpdateStuckStatus(RoleData role, fix3[] wayPoints)
    {
        if (!_stuckDetectionDict.TryGetValue(role.Id, out StuckDetectionData? stuck))
        {
            StuckDataOf(role);
            return false;
        }
        if (_stage.Time - stuck.LastCheckTime < stuck.StuckCheckInterval)
            return false;
        fix moved = fix3.Distance(role.Position, stuck.LastPosition);
        stuck.LastPosition = role.Position;
        stuck.LastCheckTime = _stage.Time;
        if (moved >= stuck.MinMovementThreshold)
            return false;
        if (stuck.UsedWayPointIndices.Count >= wayPoints.Length)
            stuck.UsedWayPointIndices.Clear();
        return true;
    }

    /// <summary>Whether the unit is stuck, without noting anything.</summary>
    public bool CheckStuckStatus(RoleData role) =>
        _stuckDetectionDict.TryGetValue(role.Id, out StuckDetectionData? stuck)
        && _stage.Time - stuck.LastCheckTime >= stuck.StuckCheckInterval
        && fix3.Distance(role.Position, stuck.LastPosition) < stuck.MinMovementThreshold;

    /// <summary>The nearest way point, one that the unit has not tried if there is any; -1 for none. Of equally near ones the first.</summary>
    public int FindNearestWayPointIndex(RoleData role, fix3[]? wayPoints, bool avoidUsedPoints)
    {
        if (wayPoints == null)
            return -1;
        List<int>? used = avoidUsedPoints && _stuckDetectionDict.TryGetValue(role.Id, out StuckDetectionData? stuck)
            ? stuck.UsedWayPointIndices
            : null;
        int untried = Nearest(role.Position, wayPoints, used);
        return untried >= 0 ? untried : Nearest(role.Position, wayPoints, null);
    }

    /// <summary>Along the way points from one to that of the monster, then to the monster.</summary>
    public void MoveAlongWayPoints(RoleData role, fix3[] wayPoints, int start, int monsterIndex, RoleData target)
    {
        if (start < 0 || start >= wayPoints.Length)
            return;
        var path = new List<fix3>();
        int step = monsterIndex < start ? -1 : 1;
        for (int i = start; i >= 0 && i < wayPoints.Length; i += step)
        {
            if (wayPoints[i] != fix3.zero)
                path.Add(wayPoints[i]);
            if (i == monsterIndex)
                break;
        }
        if (path.Count > 0)
            MoveToMonsterPath(role, path, 0, target);
    }

    public void ClearRoleStuckData(RoleData? role)
    {
        if (role != null)
            _stuckDetectionDict.Remove(role.Id);
    }

    private void MoveToMonsterPath(RoleData role, List<fix3> path, int index, RoleData target)
    {
        if (index >= path.Count)
        {
            OnWayPointMovementComplete(role);
            return;
        }
        DispatchEvent(MEventType.MoveRole, role.Move(_motion, path[index], (success, moved) =>
        {
            if (!success || moved is not RoleData { IsDead: false } unit || target.IsDead)
            {
                OnWayPointMovementComplete(role);
            }
            else if (index + 1 < path.Count)
            {
                MoveToMonsterPath(unit, path, index + 1, target);
            }
            else
            {
                MoveRole(unit, target.Position, null);
                OnWayPointMovementComplete(role);
            }
        }));
    }

    private void OnWayPointMovementComplete(RoleData role)
    {
        if (_stuckDetectionDict.TryGetValue(role.Id, out StuckDetectionData? stuck))
            stuck.IsUsingWayPoints = false;
    }

    private void MoveStraight(RoleData role, RoleData target)
    {
        role.Speed = GetSpeed(role);
        MoveRole(role, fix.Atan2(target.Position.z - role.Position.z, target.Position.x - role.Position.x));
    }

    private StuckDetectionData StuckDataOf(RoleData role)
    {
        if (!_stuckDetectionDict.TryGetValue(role.Id, out StuckDetectionData? stuck))
        {
            stuck = new StuckDetectionData { LastPosition = role.Position, LastCheckTime = _stage.Time };
            _stuckDetectionDict.Add(role.Id, stuck);
        }
        return stuck;
    }

    private static int Nearest(fix3 point, fix3[] wayPoints, List<int>? ignored)
    {
        int nearest = -1;
        fix nearestDistance = fix.MaxValue;
        for (int i = 0; i < wayPoints.Length; i++)
        {
            if (wayPoints[i] == fix3.zero || (ignored != null && ignored.Contains(i)))
                continue;
            fix distance = fix3.Distance(point, wayPoints[i]);
            if (nearest >= 0 && distance >= nearestDistance)
                continue;
            nearest = i;
            nearestDistance = distance;
        }
        return nearest;
    }

    /// <summary>Whether a unit on its way to a monster gets on.</summary>
    public class StuckDetectionData
    {
        /// <summary>The clock starts anew with the next move.</summary>
        public static readonly fix Restart = -1;

        public readonly List<int> UsedWayPointIndices = [];
        public readonly fix StuckCheckInterval = fix.One;
        public readonly fix MinMovementThreshold = fix.One;
        public fix3 LastPosition;
        public fix LastCheckTime;
        public bool IsUsingWayPoints;
        public fix WayPointMoveStartTime;

        public void Stop()
        {
            IsUsingWayPoints = false;
            LastCheckTime = Restart;
        }
    }
}

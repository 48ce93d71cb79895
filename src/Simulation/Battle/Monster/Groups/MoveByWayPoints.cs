namespace CSCommon.ClanGuardian;

/// <summary>
/// Walks groups along way points and tells when one has come to the end. A group that is held up on the way goes on as
/// soon as it can.
/// </summary>
public class MoveByWayPoints(GroupAdapterProxy groupAdapterProxy, Action<GroupData> moveEndCallback)
{
    private readonly ObjectPool<MovementInfo> _cache = new(() => new MovementInfo());

    // By group id, rising.
    private readonly SortedList<GroupData, MovementInfo> _movementInfos = [];

    // Groups whose move couldn't start or broke off.
    private readonly List<GroupData> _staticGroup = [];

    public class MovementInfo
    {
        public fix3[] WayPoints = [];

        /// <summary>The way point to which the group walks.</summary>
        public int WayPointIndex;

        /// <summary>How far beside the way the group keeps.</summary>
        public fix OffsetValue;
    }

    /// <summary>Sends a group from the first way point to the last.</summary>
    public void Add(GroupData group, fix3[] wayPoints, fix offsetVal)
    {
        if (Contains(group))
            Log.Error("MoveByWayPoints Add Failed");
        else
            Start(group, wayPoints, offsetVal, 0);
    }

    /// <summary>Sends a group to a way point, and on from there.</summary>
    public void AddByIdx(GroupData group, fix3[] wayPoints, fix offsetVal, int wayPointIndex)
    {
        Remove(group);
        Start(group, wayPoints, offsetVal, int.Max(wayPointIndex - 1, 0));
    }

    private void Start(GroupData group, fix3[] wayPoints, fix offsetVal, int index)
    {
        MovementInfo info = _cache.Add();
        info.WayPoints = wayPoints;
        info.OffsetValue = offsetVal;
        info.WayPointIndex = index;
        _movementInfos.Add(group, info);
        MoveToNextPoint(group, info);
    }

    /// <summary>Forgets the group, which ends the move it is on.</summary>
    public void Remove(GroupData group)
    {
        if (_movementInfos.Remove(group, out MovementInfo? info))
            _cache.Remove(info);
    }

    public bool Contains(GroupData group) => _movementInfos.ContainsKey(group);

    /// <summary>Also finds the walk of another group that has the same main leader.</summary>
    public bool TryGetValue(GroupData group, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out MovementInfo? info)
    {
        if (_movementInfos.TryGetValue(group, out info))
            return true;
        if (group.MainLeader is not { } leader)
            return false;
        for (int i = 0; i < _movementInfos.Count; i++)
        {
            if (_movementInfos.Keys[i].MainLeader?.Id != leader.Id)
                continue;
            info = _movementInfos.Values[i];
            return true;
        }
        return false;
    }

    /// <summary>The group walks its way from the start again.</summary>
    public void ResetWaypointIndex(MonsterGroupData group)
    {
        if (!TryGetValue(group, out MovementInfo? info))
            return;
        info.WayPointIndex = 0;
        MoveToNextPoint(group, info);
    }

    public void Update(fix deltaTime)
    {
        for (int i = _staticGroup.Count - 1; i >= 0; i--)
        {
            GroupData group = _staticGroup[i];
            if (group.IsDead || !_movementInfos.TryGetValue(group, out MovementInfo? info))
            {
                _staticGroup.RemoveAt(i);
            }
            else if (group.CanMove && group.IsStatic && !IsAnyRoleCantExitFight(group))
            {
                groupAdapterProxy.ExitFightState(group);
                _staticGroup.RemoveAt(i);
                info.WayPointIndex--;
                MoveToNextPoint(group, info);
            }
        }
    }

    /// <summary>The step to a side of a leg, across the direction in which it mainly runs.</summary>
    public static fix3 SideStep(fix3 leg, fix offset) =>
        int.Abs(fix.FloorToInt(leg.x)) < int.Abs(fix.FloorToInt(leg.z))
            ? new fix3(offset, fix.Zero, fix.Zero)
            : new fix3(fix.Zero, fix.Zero, offset);

    private void MoveToNextPoint(GroupData group, MovementInfo info)
    {
        int from = info.WayPointIndex;
        if (from >= info.WayPoints.Length - 1)
            return;
        fix3 target = info.WayPoints[from + 1];
        fix3 beside = target + SideStep(target - info.WayPoints[from], info.OffsetValue);
        // Single precision decides which of the two is nearer.
        if (from == 0 || (float)(target - group.Position).lengthSquared >= (float)(beside - group.Position).lengthSquared)
            target = beside;
        info.WayPointIndex++;
        if (!groupAdapterProxy.Move(group, target, MoveEnd))
            Park(group);
    }

    // In tower defence the main leader moves for its group.
    private void MoveEnd(bool success, IMovable mover)
    {
        GroupData? group = mover as GroupData ?? (mover as RoleData)?.Group;
        if ((mover as RoleData ?? group?.MainLeader) is { } walker)
            walker.IgnoreMapLimit = false;
        if (group == null || !_movementInfos.TryGetValue(group, out MovementInfo? info))
            return;
        if (!success)
        {
            // Also when the leader fell: the next one leads on.
            if (!group.IsDead)
                Park(group);
        }
        else if (info.WayPointIndex + 1 < info.WayPoints.Length)
        {
            MoveToNextPoint(group, info);
        }
        else
        {
            moveEndCallback(group);
        }
    }

    private void Park(GroupData group)
    {
        if (!_staticGroup.Contains(group))
            _staticGroup.Add(group);
    }

    private static bool IsAnyRoleCantExitFight(GroupData group)
    {
        if (group.Leaders.Count > 0 && group is MonsterGroupData { BehaviourState: BehaviourBase.StateEnum.Fight })
            return true;
        return IsAnyHeld(group.Leaders) || IsAnyHeld(group.Followers);
    }

    private static bool IsAnyHeld(List<RoleData> roles)
    {
        for (int i = 0; i < roles.Count; i++)
        {
            if (roles[i].IsConfusion || roles[i].IsTaunt)
                return true;
        }
        return false;
    }
}

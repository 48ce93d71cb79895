namespace CSCommon.WildMonster;

// In tower defence the main leader walks and the group follows it; elsewhere the group's body walks.
public partial class WildMonsterProxy
{
    /// <summary>1.6, cut off rather than rounded.</summary>
    private static readonly fix KnockBackDistance = fix.FromRaw(6871947673);

    private static readonly fix KnockBackTime = KnockBackDistance / ((fix)9 / 2);

    private readonly MotionProxy.MotionParams _motionParams = new();
    private readonly List<Flight> _flights = [];

    /// <summary>A group that is shown in the air and can't be controlled until it lands.</summary>
    private readonly record struct Flight(MonsterGroupData Group, fix End);

    /// <returns>False for a group that can't move.</returns>
    public bool Move(MonsterGroupData group, fix3 destination, Action<bool, IMovable>? moveEndCallback)
    {
        if (!group.CanMove)
            return false;
        if (_stageProxy.IsTowerDefence && group.MainLeader is { } leader)
        {
            _roleProxy.MoveRole(leader, destination, moveEndCallback);
            group.Rotation = leader.Rotation;
            return true;
        }
        fix3 point = _mapProxy.Manager.Current.Clamp(destination, group.Radius);
        DispatchEvent(MEventType.MoveGroup, group.Move(_motionProxy, point, moveEndCallback));
        return true;
    }

    /// <summary>Walks on in a direction.</summary>
    /// <returns>False for a group that can't move.</returns>
    public bool Move(MonsterGroupData group, fix radians)
    {
        if (!group.CanMove)
            return false;
        var direction = new fix3(fix.FastCos(radians), fix.Zero, fix.FastSin(radians));
        if (_stageProxy.IsTowerDefence && group.MainLeader is { } leader)
            _roleProxy.MoveRoleByDirection(leader, direction);
        else
            DispatchEvent(MEventType.MoveGroup, group.Move(_motionProxy, radians, direction));
        return true;
    }

    public void StopMove(MonsterGroupData group)
    {
        if (group.IsStatic)
            return;
        group.StopMove(_motionProxy);
        DispatchEvent(MEventType.StopGroup, group);
        _groupAdapterProxy.FollowFormation(group, fix.Zero);
    }

    public void EnterFightState(MonsterGroupData group)
    {
        if (group.IsAttacking)
            return;
        StopMove(group);
        group.IsAttacking = true;
        MonsterGoToFight(group, true);
    }

    /// <summary>The confused fight on.</summary>
    public void ExitFightState(MonsterGroupData group)
    {
        if (!group.IsAttacking || group.IsConfusion)
            return;
        group.IsAttacking = false;
        MonsterGoToFight(group, false);
    }

    /// <summary>Switches the fight AI of all monsters on or off.</summary>
    public void MonsterGoToFight(MonsterGroupData group, bool enable)
    {
        if (enable)
            group.MainLeader?.ClearTarget();
        GoToFight(group.Leaders, enable);
        GoToFight(group.Followers, enable);
    }

    private void GoToFight(List<RoleData> monsters, bool enable)
    {
        for (int i = 0; i < monsters.Count; i++)
        {
            if (enable)
                _wildMonsterAIProxy.StartFight(monsters[i]);
            else
                _wildMonsterAIProxy.StopFight(monsters[i]);
        }
    }

    /// <summary>
    /// Shows the group's flight. The caller has moved the group and taken its control away; it gets that back when the
    /// battle's clock has passed the flight.
    /// </summary>
    public void ParabolaMove(MonsterGroupData? group, Parabola parabola, fix duration, int effectId)
    {
        if (group == null)
            return;
        MEventType.ParabolaMoveParamClass param = MEventType.ParabolaMoveParam;
        param.Group = group;
        param.StartPoint = group.Position.ToFloatVec();
        param.EndPoint = parabola.GetPoint(fix.One).ToFloatVec();
        param.XPercent = parabola.XPercent;
        param.Height = parabola.Height;
        param.Duration = duration;
        DispatchEvent(MEventType.ParabolaMove, param);
        _flights.Add(new Flight(group, _stageProxy.Time + duration));
        if (effectId > 0)
            _effectProxy.AddEffect(group.MainLeader, effectId);
    }

    private void Land()
    {
        for (int i = 0; i < _flights.Count;)
        {
            Flight flight = _flights[i];
            if (flight.End > _stageProxy.Time)
            {
                i++;
                continue;
            }
            _flights.RemoveAt(i);
            MonsterGroupData group = flight.Group;
            if (group.MainLeader is not { IsDead: false })
                continue;
            group.IsDisableControl = false;
            _stageProxy.Mode.ResetWaypointIndex(group);
            if (group.MaskView)
                DispatchEvent(MEventType.RemoveGroup, group);
        }
    }

    /// <summary>Where a wave's group began its way; groups without a way have no such point.</summary>
    public bool FindWayStart(MonsterGroupData group, out fix3 start)
    {
        start = fix3.zero;
        if (!_stageProxy.Mode.GetMoveInfo(group, out MoveByWayPoints.MovementInfo? way) || way == null)
            return false;
        if (way.WayPoints is [var first, ..])
            start = first;
        if (start != fix3.zero)
            return true;
        Log.Warning("没有可用的刷怪点");
        return false;
    }

    /// <summary>Moves the group at once; one effect shows where it leaves, one where it arrives.</summary>
    public void TeleportGroup(MonsterGroupData? group, fix3 destination, int preEffectId, int effectId)
    {
        if (group?.MainLeader is not { IsDead: false } leader)
            return;
        _effectProxy.AddEffect(leader, preEffectId, leader.Position.ToFloatVec(), 0);
        group.StopMove(_motionProxy);
        group.Position = destination;
        leader.Position = destination;
        DispatchEvent(MEventType.SyncRolePositionAndRotation, leader);
        _effectProxy.AddEffect(leader, effectId, destination.ToFloatVec(), 0);
    }

    /// <summary>The dying slide away from their killer, without one from the corner of the map.</summary>
    public void MonsterDieKnockBack(MonsterData monster, RoleData? attacker)
    {
        fix3 direction = monster.Position - (attacker?.Position ?? fix3.zero);
        direction.y = fix.Zero;
        if (direction == fix3.zero)
            direction = fix3.left;
        _motionParams.Clear();
        _motionParams.Source = monster;
        _motionParams.Pattern = Pattern.Straight;
        _motionParams.Ease = Ease.Out;
        _motionParams.Duration = KnockBackTime;
        _motionParams.Direction = direction.normalized;
        _motionParams.Distance = KnockBackDistance;
        _motionProxy.Move(_motionParams);
        DispatchEvent(MEventType.MoveRole, _motionParams);
    }
}

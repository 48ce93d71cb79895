/*
 * Chooses where an idle troop goes, thinking once a second, or at once when it stands still. A
 * pick-up comes first, then a nearby quicksand, then whatever the stage mode calls for, and last a
 * safe point. Strong enemies around are summed into one direction, which steers the choice of
 * pick-up, quicksand and safe point. On the way to a group, PointOf may also select it as the
 * target, so looking for a destination can start a chase.
 */
using static NSBehaviourTree.Node;
using BoxData = CSCommon.Box.Data.BoxData;

namespace CSCommon.TroopsAI;

/// <summary>Where a troop goes that has nobody to fight.</summary>
public class PickUpHandler(TroopBehaviour behaviour, TroopsProxy troopsProxy) : TroopHandler(behaviour, troopsProxy)
{
    private static readonly fix CheckInterval = fix.One;

    /// <summary>An enemy is avoided from so many times the troop's own power: the single-precision 1.3.</summary>
    private static readonly fix PowerRatio = fix.FromRaw(5583457280);

    private readonly GroupAdapterProxy _groupAdapterProxy = troopsProxy.RetrieveProxy<GroupAdapterProxy>();
    private readonly SafeAreaProxy _safeAreaProxy = troopsProxy.RetrieveProxy<SafeAreaProxy>();
    private readonly BuildingProxy _buildingProxy = troopsProxy.RetrieveProxy<BuildingProxy>();
    private readonly WildMonsterProxy _wildMonsterProxy = troopsProxy.RetrieveProxy<WildMonsterProxy>();
    private readonly List<GroupData> _queryList = [];
    private bool _waitMoveEnd;
    private fix _lastCheckTime;

    public StatusEnum Execute()
    {
        if (Time - _lastCheckTime < CheckInterval && !Owner.IsStatic)
            return StatusEnum.Success;
        Blackboard.ForgetPickUp();
        _lastCheckTime = Time;

        fix3 enemyDirection = GetEnemyDirection();
        if (Blackboard.FindNearestPickUpAble(Owner, enemyDirection, out fix3 way) is { } pickUp)
        {
            GoFor(pickUp, way);
            return StatusEnum.Success;
        }
        // A walk begun earlier goes on while no pick-up turns up, so the destination isn't drawn
        // anew each second.
        if (_waitMoveEnd && !Owner.IsStatic)
            return StatusEnum.Running;
        if (FindDestination(enemyDirection) is { } destination)
            _waitMoveEnd = Move(destination);
        else
            TroopsProxy.StopMove(Owner);
        return StatusEnum.Success;
    }

    private void GoFor(IPickUpAble pickUp, fix3 way)
    {
        MoveAlong(way);
        // MoveAlong only sets a heading and passes no callback, so there is no end of a move to
        // wait for.
        _waitMoveEnd = false;
        Blackboard.PickUpInPoison = !_safeAreaProxy.IsInSafeArea(pickUp.Position, fix.One, false);
        // The exit handlers for magma and snowstorm read these flags and let the troop stay while
        // it goes for a box. Other pick-ups clear them.
        Blackboard.PickUpInSnowstorm = Blackboard.PickUpInVolcano = Blackboard.PickUpInMagma = pickUp is BoxData;
    }

    public override void MoveEnd(bool arrived, IMovable moved)
    {
        Blackboard.ForgetPickUp();
        _waitMoveEnd = false;
    }

    /// <returns>None where the troop should stay.</returns>
    private fix3? FindDestination(fix3 enemyDirection)
    {
        if (_buildingProxy.FindNearestQuicksand(Owner) is { } quicksand)
        {
            fix3 way = quicksand.Position - Owner.Position;
            fix reach = quicksand.Data.InnerRadius + Owner.AttackRadius;
            // Squares are compared to spare the root. With an inner radius of 6 and an attack
            // radius of 4, a way of (6, 0, 8) gives 100 <= 100, and the troop stays.
            if (way.lengthSquared <= reach * reach)
                return null;
            if (!Blackboard.HasDanger(way, enemyDirection))
                return PointIn(quicksand);
        }
        if (StageProxy.MobaLike)
            return FindNearestEnemyPoint();
        if (StageProxy.IsPve)
            return FindNearestMonsterPoint();
        // A mode that answers true without a goal makes the troop stay; false falls through to the
        // safe points.
        if (StageProxy.Mode.FindGoal(Owner, out GroupData? goal))
            return goal == null ? null : PointOf(goal);
        return enemyDirection.x == fix.Zero && enemyDirection.z == fix.Zero
            ? _safeAreaProxy.GetPointInSafeArea(Owner.PickUpWidth)
            : Blackboard.GetSafePoint(Owner, enemyDirection, Owner.PickUpWidth);
    }

    /// <summary>
    /// The two distances are drawn separately, yet the point can't leave the inner circle, as each
    /// offset is at most the radius times the cosine or sine. With distances 8 and 5 at 60 degrees
    /// the offsets are 4 and about 4.3. The generator is shared, so another number or order of
    /// draws shifts later results.
    /// </summary>
    private fix3 PointIn(BuildingQuicksand quicksand)
    {
        fix angle = TroopsProxy.Random.NextFix(fix.Zero, fix.PiTimes2);
        fix distanceX = TroopsProxy.Random.NextFix(fix.Zero, quicksand.Data.InnerRadius);
        fix distanceZ = TroopsProxy.Random.NextFix(fix.Zero, quicksand.Data.InnerRadius);
        fix3 centre = quicksand.Position;
        return new(centre.x + distanceX * fix.FastCos(angle), centre.y, centre.z + distanceZ * fix.FastSin(angle));
    }

    /// <summary>A group that is near enough becomes the target at once.</summary>
    private fix3 PointOf(GroupData group)
    {
        if (!Owner.IsFarAwayTarget(group, Owner.ChaseRadius))
            Behaviour.SelectTarget(group);
        return group.Position;
    }

    /// <summary>Towards all much stronger enemies around; zero for none.</summary>
    public fix3 GetEnemyDirection()
    {
        fix3 direction = fix3.zero;
        if (!_groupAdapterProxy.FindGroups(false, Owner, Owner.Position, Owner.Formation.AlertDistance, _queryList))
            return direction;
        for (int i = 0; i < _queryList.Count; i++)
        {
            GroupData group = _queryList[i];
            // Passive monsters and enemies below the power ratio don't count, however near they
            // are.
            if (ThreatHandler.IsActive(group) && MathUtils.PowerRatio(group.Power, Owner.Power) >= PowerRatio)
                direction += DirectionTo(group);
        }
        return direction.normalized;
    }

    /// <summary>The later the battle, the rather a troop; else monsters.</summary>
    public fix3 FindNearestEnemyPoint()
    {
        fix draw = TroopsProxy.Random.Random01();
        fix stageTime = StageProxy.NormalizedTime;
        TroopAIData.Zone[] zones = Config.Select.StageTime ?? [];
        for (int i = 0; i < zones.Length; i++)
        {
            // Zones include Min but not Max, and the first that fits decides alone. With
            // ValueForTroop 0.7, a draw of 0.4 looks for a troop, while 0.8 goes to the monsters.
            if (zones[i].Min > stageTime || stageTime >= zones[i].Max)
                continue;
            if (zones[i].ValueForTroop >= draw && FindNearestTroop() is { } troop)
                return PointOf(troop);
            break;
        }
        return FindNearestMonsterPoint();
    }

    public fix3 FindNearestMonsterPoint() =>
        _wildMonsterProxy.Manager.FindNearestEnemy(Owner.Position, Owner.Camp) is { } group
            ? PointOf(group)
            : _safeAreaProxy.GetPointInSafeArea(Owner.PickUpWidth);

    public TroopData? FindNearestTroop()
    {
        TroopData? nearest = null;
        fix least = fix.MaxValue;
        List<TroopData> troops = TroopsProxy.Manager.Troops;
        for (int i = 0; i < troops.Count; i++)
        {
            TroopData troop = troops[i];
            // The camp test also leaves out the owner itself, which would otherwise be nearest at
            // distance zero.
            if (troop.IsDead || troop.Camp == Owner.Camp || troop.IsStealth)
                continue;
            fix distance = (troop.Position - Owner.Position).lengthSquared;
            // At equal distance the earlier troop in the list is kept.
            if (distance >= least)
                continue;
            nearest = troop;
            least = distance;
        }
        return nearest;
    }
}

/*
 * Steers a summoned leader by three cases, checked in order on each update. Outside the guard
 * radius it heads back to the summoner; inside it, it engages a target found around the summoner;
 * with no target it walks home or halts. All walking goes through GoTo, which follows a path that
 * is kept between updates and falls back to a straight line. Init must run before InitAsSummon,
 * and until a summoner is known Update does nothing. Instances are pooled, so Clear has to drop
 * summoner, target, selector and path before the next group gets them.
 */
namespace CSCommon.WildMonsterGroupAI;

/// <summary>
/// Guards who summoned it: the leader stays near, closes in on enemies around the summoner, and comes back when there is
/// nothing to do. Its skills cast themselves.
/// </summary>
public class SummonBehaviour(WildMonsterGroupAIProxy proxy) : BehaviourBase(proxy)
{
    private static readonly fix PathUpdateInterval = fix.One;

    /// <summary>Squared: nearer than four units is home.</summary>
    private static readonly fix ReturnDistance = 16;

    private readonly FightProxy _fightProxy = proxy.RetrieveProxy<FightProxy>();
    private readonly RoleProxy _roleProxy = proxy.RetrieveProxy<RoleProxy>();
    private readonly SkillProxy _skillProxy = proxy.RetrieveProxy<SkillProxy>();
    private readonly List<fix2> _currentPath = [];
    private RoleData? _summoner;
    private ITargetSelector? _targetSelect;
    private fix _guardRadius;
    private RoleData? _currentTarget;
    private int _currentPathIndex;
    private fix _pathUpdateTimer;

    /// <summary>
    /// A null summoner leaves the behaviour idle, since Update returns while none is set.
    /// </summary>
    public void InitAsSummon(RoleData? summoner, fix guardRadius)
    {
        if (summoner == null)
            return;
        _summoner = summoner;
        _guardRadius = guardRadius;
    }

    public override void Init(MonsterGroupData owner)
    {
        base.Init(owner);
        // Without attack data no selector is made, and the searches below then yield no target.
        if (owner.MainLeader?.AttackData is { } attack)
            _targetSelect = _stageProxy.TargetSelectorFactory.CreateTargetSelector(attack);
    }

    public override void Clear()
    {
        base.Clear();
        _summoner = null;
        _currentTarget = null;
        // The selector came from the factory and goes back to it before the reference is dropped.
        _stageProxy.TargetSelectorFactory.RecycleTargetSelectors(_targetSelect);
        _targetSelect = null;
        DropPath();
        _pathUpdateTimer = fix.Zero;
    }

    /// <summary>Summons don't roam, whatever their row says.</summary>
    public override void GoToLocation()
    {
    }

    /// <summary>Nothing to take back: the group as such has neither moved nor chosen a target.</summary>
    public override void Stop() => Owner = null!;

    public override void Update(fix deltaTime)
    {
        if (_summoner == null || Owner.MainLeader is not { IsFear: false, IsDead: false, AttackData: { } attack } leader)
            return;
        fix distance = (_summoner.Position - leader.Position).lengthSquared;
        // Both sides are squared to spare a root: a guard radius of 10 is compared as 100.
        if (distance > _guardRadius * _guardRadius)
        {
            // The old target is forgotten only when no path leads back. On a path it is kept, and
            // tested again once the leader is inside the radius.
            if (!GoTo(leader, _summoner.Position, deltaTime))
                _currentTarget = null;
            return;
        }
        // A living target is kept while it stays within the radius around the summoner, not around
        // the leader; only its loss starts a new search.
        if (!IsInGuardRange(_currentTarget))
            _currentTarget = _targetSelect?.FindTarget(leader, _summoner.Position, _guardRadius);
        if (_currentTarget != null)
            Engage(leader, attack, _currentTarget, deltaTime);
        else if (distance <= ReturnDistance)
            Halt(leader, false);
        else
            GoTo(leader, _summoner.Position, deltaTime);
    }

    private bool IsInGuardRange(RoleData? target) =>
        target is { IsDead: false } && (target.Position - _summoner!.Position).fastLengthSquared <= _guardRadius * _guardRadius;

    private void Engage(RoleData leader, SkillData attack, RoleData target, fix deltaTime)
    {
        bool isMovedBySkill = IsMovedBySkill(leader);
        // The skill moves the leader itself, so the target is chosen afresh on the next update.
        // For this one the leader still steers to the nearby enemy or the old target, with neither
        // a halt nor a look at the cooldown.
        if (isMovedBySkill)
            _currentTarget = null;
        RoleData? near = _targetSelect?.FindTarget(leader, leader.Position, fix.Zero);
        if (!isMovedBySkill)
        {
            if (near != null)
            {
                Halt(leader, true);
                return;
            }
            // No way is made for an attack that isn't ready.
            if (!_skillProxy.IsSkillFullCd(leader, attack))
                return;
        }
        GoTo(leader, (near ?? target).Position, deltaTime);
    }

    private bool IsMovedBySkill(RoleData leader)
    {
        if (!_fightProxy.FindFightBase(leader, out List<FightBase>? fights))
            return false;
        for (int i = 0; i < fights.Count; i++)
        {
            if (fights[i].Skill.MoveRole)
                return true;
        }
        return false;
    }

    private void Halt(RoleData leader, bool noPlayAnima)
    {
        _roleProxy.StopMove(leader, noPlayAnima);
        // FollowPath sets both flags, so whoever ends a path must come through here, or the leader
        // would go on ignoring edge and collisions.
        leader.IgnoreMapLimit = leader.IgnoreCollision = false;
        DropPath();
    }

    private void DropPath()
    {
        _currentPath.Clear();
        _currentPathIndex = 0;
    }

    /// <returns>Whether there is a path; without one the leader walks straight on.</returns>
    private bool GoTo(RoleData leader, fix3 point, fix deltaTime)
    {
        if (MoveToTargetWithAStar(leader, point, deltaTime))
            return true;
        DoMove(AngleTo(leader, point), leader);
        return false;
    }

    /// <summary>A new goal is taken up when the path is made anew.</summary>
    public bool MoveToTargetWithAStar(RoleData roleData, fix3 targetPosition, fix deltaTime)
    {
        if (!_stageProxy.AStar.IsInit)
            return false;
        _pathUpdateTimer += deltaTime;
        // Between rebuilds the given target position is not read. With steps of 0.25 the fourth
        // call after a rebuild plans again; a path that is used up or was never found is planned
        // at once.
        if (_currentPathIndex >= _currentPath.Count || _pathUpdateTimer >= PathUpdateInterval)
        {
            _pathUpdateTimer = fix.Zero;
            DropPath();
            fix3 from = roleData.Position;
            if (!_stageProxy.AStar.FindPath(new fix2(from.x, from.z), new fix2(targetPosition.x, targetPosition.z), _currentPath))
                return false;
        }
        return FollowPath(roleData);
    }

    /// <summary>On a path the leader minds neither the map's edge nor others.</summary>
    public bool FollowPath(RoleData roleData)
    {
        if (_currentPathIndex >= _currentPath.Count)
            return false;
        roleData.IgnoreMapLimit = roleData.IgnoreCollision = true;
        // A point counts as reached within one unit. After the last one Halt empties the path, so
        // the method must return before PathPoint reads it again.
        if ((PathPoint(roleData) - roleData.Position).fastLengthSquared < fix.One)
        {
            _currentPathIndex++;
            if (_currentPathIndex >= _currentPath.Count)
            {
                Halt(roleData, false);
                return true;
            }
        }
        DoMove(AngleTo(roleData, PathPoint(roleData)), roleData);
        return true;
    }

    /// <summary>
    /// The value named radius is a heading in radians, as AngleTo gives it.
    /// </summary>
    public void DoMove(fix radius, RoleData role) => _roleProxy.MoveRole(role, radius);

    /// <summary>
    /// Path points lie on the ground: their y is the world's z. The height is the role's own, so it
    /// adds nothing to the distance.
    /// </summary>
    private fix3 PathPoint(RoleData role) =>
        new(_currentPath[_currentPathIndex].x, role.Position.y, _currentPath[_currentPathIndex].y);

    /// <summary>
    /// Measured from the x axis towards z: a point straight along z gives a quarter turn, pi / 2.
    /// </summary>
    private static fix AngleTo(RoleData role, fix3 point) => fix.Atan2(point.z - role.Position.z, point.x - role.Position.x);
}

/*
 * Steers a bullet along a chain of units. EnterFrame flies towards Data.Target; Arrive books the
 * arrival and grants one attempt, which reading CanAttack spends; the next frame TransferToTarget
 * asks ChangeTarget for another unit. In tower defence the selector finds it, elsewhere
 * NextOfGroup goes round the first target's group. Init must run before the first frame, since it
 * sets up the stage, the selector and the group, and Clear gives the selector back to its factory.
 */
namespace CSCommon.Bullet.Data;

/// <summary>Jumps from unit to unit and hits once where it arrives, weaker each time it comes back to one.</summary>
public sealed class BulletTransfer : MovingBullet
{
    // With so many numbers no unit is chosen twice.
    private const int ParamsToVisitOnce = 4;

    // Damage factor of the next hit, for each unit reached so far.
    private readonly Dictionary<RoleData, fix> _attackDic = [];
    private readonly List<RoleData> _members = [];
    private StageProxy _stageProxy = null!;
    private ITargetSelector? _targetSelector;
    private GroupData? _targetGroup;
    private int _piercingCount;
    private int _attackNum;
    /// <summary>
    /// Set on arrival but acted on in the next frame, so that Data.Target still names the unit
    /// reached while CanAttack looks up its factor.
    /// </summary>
    private bool _isChangeTarget;

    /// <param name="predecessor">Whose place it takes, with all that would have stayed had that one served again.</param>
    public BulletTransfer(BulletTransfer? predecessor)
    {
        if (predecessor == null)
            return;
        (_stageProxy, _targetSelector, LastAttackTarget) = (predecessor._stageProxy, predecessor._targetSelector, predecessor.LastAttackTarget);
        // Ownership moves with the selector: if the predecessor kept it, its Clear would recycle
        // one that this bullet holds.
        predecessor._targetSelector = null;
    }

    /// <summary>Stays when the bullet serves again.</summary>
    public RoleData? LastAttackTarget { get; private set; }

    /// <summary>Asking uses the attempt up that the last arrival gave.</summary>
    public override bool CanAttack
    {
        get
        {
            if (_attackNum <= 0)
                return false;
            _attackNum--;
            Data.Reduction = Data.Target is { } target && _attackDic.TryGetValue(target, out fix factor) ? factor : fix.One;
            return true;
        }
    }

    /// <summary>
    /// These three need an ExtParams with at least three entries. A fourth matters here by its
    /// presence alone, see ParamsToVisitOnce.
    /// </summary>
    private fix Arrivals => Data.ExtParams![0];
    private fix Decline => Data.ExtParams![1];
    private fix JumpRadius => Data.ExtParams![2];

    public override void Clear()
    {
        base.Clear();
        _targetGroup = null;
        _members.Clear();
        _piercingCount = 0;
        _isChangeTarget = false;
        _attackNum = 0;
        _attackDic.Clear();
        // A selector comes only together with _stageProxy, from Init or from a predecessor, so the
        // proxy is set whenever this branch runs.
        if (_targetSelector != null)
            _stageProxy.TargetSelectorFactory.RecycleTargetSelectors(_targetSelector);
        _targetSelector = null;
    }

    public override void Init(BulletData bullet, BulletProxy proxy)
    {
        _stageProxy = proxy.RetrieveProxy<StageProxy>();
        base.Init(bullet, proxy);
        // NextOfGroup draws on this group for the whole flight, even after the first target is
        // gone. Without a target no chain begins and FlyStraight needs the course set here.
        if (bullet.Target is { } target)
            _targetGroup = target.Group;
        else
            SetOut(bullet.Skill.Distance);
        _targetSelector = _stageProxy.TargetSelectorFactory.CreateTargetSelector(bullet.Skill);
        if (_targetSelector is ITargetSelectorNeedRadius selector)
            selector.Radius = JumpRadius;
    }

    public override bool EnterFrame(fix dt)
    {
        if (base.EnterFrame(dt))
            return true;
        return Data.Target != null ? TransferToTarget(dt) : FlyStraight();
    }

    private bool TransferToTarget(fix dt)
    {
        // The count is tested first, so no new target is sought after the last arrival: with 3
        // arrivals, the third ends the flight one frame later. A bullet that finishes by life time
        // returns false here and waits.
        if (_piercingCount >= Arrivals || ((_isChangeTarget || Data.Target is not { IsDead: false }) && !ChangeTarget()))
            return !Data.FinishByLifeTime;
        RoleData target = Data.Target!;
        if (FlyTo(target.Position, dt))
            Arrive(target);
        return false;
    }

    private void Arrive(RoleData target)
    {
        _piercingCount++;
        _isChangeTarget = true;
        _attackNum = 1;
        HitTargets.Clear();
        // With a decline of 0.3 the same unit takes 1, 0.7, 0.4, 0.1 and then 0. A dead one gets
        // no entry, and CanAttack falls back to 1.
        if (!target.IsDead)
            _attackDic[target] = _attackDic.TryGetValue(target, out fix factor) ? fixMath.max(factor - Decline, fix.Zero) : fix.One;
        LastAttackTarget = target;
    }

    /// <returns>Whether there is another target.</returns>
    private bool ChangeTarget()
    {
        RoleData? before = Data.Target;
        if (before is { IsDead: true })
            _attackDic.Remove(before);
        Data.Target = GetTarget();
        _isChangeTarget = false;
        return Data.Target != null && Data.Target != before;
    }

    private RoleData? GetTarget()
    {
        if (!_stageProxy.IsTowerDefence)
            return NextOfGroup();
        if (_targetSelector == null)
            return null;
        _targetSelector.Excludes.Clear();
        if (Data.ExtParams!.Length >= ParamsToVisitOnce)
        {
            foreach (RoleData role in _attackDic.Keys)
                _targetSelector.Excludes.Add(role);
        }
        else if (LastAttackTarget is { IsDead: false })
        {
            _targetSelector.Excludes.Add(LastAttackTarget);
        }
        return _targetSelector.FindTarget(Data.Owner, Data.Position, fix.Zero);
    }

    /// <summary>The first group's units in turn, followers before leaders, without those too far away.</summary>
    private RoleData? NextOfGroup()
    {
        if (_targetGroup == null)
            return null;
        _members.Clear();
        _members.AddRange(_targetGroup.Followers);
        _members.AddRange(_targetGroup.Leaders);
        RoleData? target = Data.Target;
        if (target == null)
            return _members.Count > 0 ? _members[0] : null;
        // Units out of reach drop off the list until one fits or the turn comes back to the
        // target. From A in A, B, L with B too far, B is removed and L is next. A target not in
        // the list gives index -1 + 1 = 0, the first unit.
        while (_members.Count > 0)
        {
            int next = _members.IndexOf(target) + 1;
            if (next >= _members.Count)
                next = 0;
            RoleData role = _members[next];
            if (role == target)
                return null;
            if (CheckDir(role.Position))
                return role;
            _members.RemoveAt(next);
        }
        return null;
    }

    private bool CheckDir(fix3 position) => (position - Data.Position).lengthSquared <= JumpRadius * JumpRadius;
}

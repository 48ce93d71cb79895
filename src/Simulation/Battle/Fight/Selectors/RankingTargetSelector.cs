namespace CSCommon.Fight;

/// <summary>Picks the unit with the smallest or largest value; the kinds differ in the value.</summary>
public abstract class RankingTargetSelector(GameFacade facade, FindTargetModes mode)
    : TargetSelector(facade, mode), ITargetSelectorNeedCompare
{
    private RoleData? _target;
    private RoleData? _priorityTarget;
    private fix _tarDistance;
    private fix _priorityDistance;
    private bool _isAnyWanted;

    public fix Compare { get; set; }

    public override void Renew()
    {
        base.Renew();
        Compare = fix.Zero;
    }

    /// <returns>False for a unit that this kind doesn't take.</returns>
    protected abstract bool TryGetValue(RoleData role, RoleData attacker, fix sqrDistance, out fix value);

    protected override void Begin()
    {
        _target = null;
        _priorityTarget = null;
        _tarDistance = _priorityDistance = Compare == fix.One ? fix.MinValue : fix.MaxValue;
    }

    protected override bool CheckRole(RoleData role, RoleData attacker, fix sqrDistance)
    {
        if (!TryGetValue(role, attacker, sqrDistance, out fix value))
            return false;
        if (IsPriority(role))
            Rank(role, value, ref _priorityTarget, ref _priorityDistance);
        else
            Rank(role, value, ref _target, ref _tarDistance);
        return _isAnyWanted && Choose() != null;
    }

    public override bool HasTarget(RoleData attacker, fix3 attackPos)
    {
        _isAnyWanted = true;
        bool found = base.HasTarget(attacker, attackPos);
        _isAnyWanted = false;
        return found;
    }

    protected override RoleData? Choose() => _priorityTarget ?? _target;

    private void Rank(RoleData role, fix value, ref RoleData? target, ref fix best)
    {
        if (Compare == fix.Zero ? value >= best : value <= best)
            return;
        target = role;
        best = value;
    }
}

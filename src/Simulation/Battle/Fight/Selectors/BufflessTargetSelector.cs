namespace CSCommon.Fight;

/// <summary>The first unit without a buff; the first unit at all when everybody has it.</summary>
public sealed class BufflessTargetSelector(GameFacade facade) : TargetSelector(facade, FindTargetModes.Buffless)
{
    private readonly BuffProxy _buffProxy = facade.RetrieveProxy<BuffProxy>();
    private RoleData? _first;
    private RoleData? _buffless;

    public int TargetBuffId { get; set; }

    public override void Renew()
    {
        base.Renew();
        TargetBuffId = 0;
    }

    protected override void Begin()
    {
        _first = null;
        _buffless = null;
    }

    protected override fix SqrDistance(fix3 way) => way.lengthSquared;

    protected override bool CheckRole(RoleData role, RoleData attacker, fix sqrDistance)
    {
        _first ??= role;
        if (_buffProxy.Manager.IsContainBuff(role.Id, TargetBuffId))
            return false;
        _buffless = role;
        return true;
    }

    protected override RoleData? Choose() => _buffless ?? _first;
}

namespace CSCommon.Fight;

/// <summary>Anybody. Each search draws once, whatever it finds.</summary>
public sealed class RandomTargetSelector(GameFacade facade) : TargetSelector(facade, FindTargetModes.RamdomTarget)
{
    private readonly RoleProxy _roleProxy = facade.RetrieveProxy<RoleProxy>();
    private readonly List<RoleData> _tmpRoles = [];
    private readonly List<RoleData> _priorityRoles = [];

    protected override void Begin()
    {
        _tmpRoles.Clear();
        _priorityRoles.Clear();
    }

    protected override bool CheckRole(RoleData role, RoleData attacker, fix sqrDistance)
    {
        (IsPriority(role) ? _priorityRoles : _tmpRoles).Add(role);
        return false;
    }

    protected override RoleData? Choose()
    {
        List<RoleData> roles = _priorityRoles.Count > 0 ? _priorityRoles : _tmpRoles;
        int index = _roleProxy.Random.NextInt(0, roles.Count);
        return index < roles.Count ? roles[index] : null;
    }
}

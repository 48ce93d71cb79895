namespace CSCommon.Fight;

/// <summary>By one attribute.</summary>
public sealed class PropertyTargetSelector(GameFacade facade) : RankingTargetSelector(facade, FindTargetModes.Property)
{
    public int PropertyId { get; set; }

    public override void Renew()
    {
        base.Renew();
        PropertyId = 0;
    }

    protected override bool TryGetValue(RoleData role, RoleData attacker, fix sqrDistance, out fix value)
    {
        value = role.Attribute[(Properties.Property)PropertyId];
        return true;
    }
}

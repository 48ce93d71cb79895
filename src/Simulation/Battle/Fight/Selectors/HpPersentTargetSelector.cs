namespace CSCommon.Fight;

/// <summary>By the share of hit points left. Allies in full health need no help.</summary>
public sealed class HpPersentTargetSelector(GameFacade facade) : RankingTargetSelector(facade, FindTargetModes.HpPersent)
{
    protected override bool TryGetValue(RoleData role, RoleData attacker, fix sqrDistance, out fix value)
    {
        value = role.Hp / role.MaxHp;
        return !FindSameFaction || role.Hp < role.MaxHp;
    }
}

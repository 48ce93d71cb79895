namespace CSCommon.Fight;

/// <summary>Heroes by their anger as a share of what their skill costs.</summary>
public sealed class AngerPercentTargetSelector(GameFacade facade) : RankingTargetSelector(facade, FindTargetModes.AngerPercent)
{
    protected override bool TryGetValue(RoleData role, RoleData attacker, fix sqrDistance, out fix value)
    {
        value = fix.Zero;
        if (role is not HeroData { SkillData: { } skill } hero)
            return false;
        int cost = skill.CostAnger;
        if (cost >= 1)
            value = hero.Anger / cost;
        return true;
    }
}

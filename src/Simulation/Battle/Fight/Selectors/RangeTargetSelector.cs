namespace CSCommon.Fight;

/// <summary>The nearest or farthest.</summary>
public sealed class RangeTargetSelector(GameFacade facade) : RankingTargetSelector(facade, FindTargetModes.RangeTarget)
{
    protected override fix SqrDistance(fix3 way) => way.lengthSquared;

    protected override bool TryGetValue(RoleData role, RoleData attacker, fix sqrDistance, out fix value)
    {
        value = sqrDistance;
        return true;
    }
}

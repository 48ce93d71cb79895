namespace CSCommon.Rogue.Effects;

/// <summary>A buff while some tower stands within the unit's reach.</summary>
public sealed class Synergy : AddBuffDependsOnAlly
{
    protected override bool? IsWanted(RoleData role, fix squaredReach) =>
        role.Group is TroopData troop ? HasTower(role, troop, squaredReach, inside: true) : null;
}

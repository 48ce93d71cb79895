namespace CSCommon.Rogue.Effects;

/// <summary>The counterpart of <see cref="GroupTactic"/>: a buff while no other tower stands within the unit's reach.</summary>
public sealed class LoneWolf : AddBuffDependsOnAlly
{
    protected override bool? IsWanted(RoleData role, fix squaredReach)
    {
        if (role.Group is not TroopData troop)
            return false;
        foreach (TroopData tower in troop.FindRootTroop().ChildTroopData)
        {
            if (tower != troop && (tower.Position - role.Position).fastLengthSquared < squaredReach)
                return false;
        }
        return true;
    }
}

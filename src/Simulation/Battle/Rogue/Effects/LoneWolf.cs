namespace CSCommon.Rogue.Effects;

/// <summary>The counterpart of <see cref="GroupTactic"/>: no place of the towers grants its buff.</summary>
public sealed class LoneWolf : AddBuffDependsOnAlly
{
    protected override bool? IsWanted(RoleData role, fix squaredReach) => false;
}

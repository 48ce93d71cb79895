namespace CSCommon.Rogue.Effects;

/// <summary>Never gives its buff, wherever towers stand. Every client computes it so.</summary>
public sealed class LoneWolf : AddBuffDependsOnAlly
{
    protected override bool? IsWanted(RoleData role, fix squaredReach) => false;
}

using CSCommon.Buff.Data;
using CSCommon.GroupAdapter.Data;

namespace CSCommon.PassiveImpact;

/// <summary>The passive effects that are registered in this battle.</summary>
public class PassiveImpactManager
{
    public void AddPassiveImpact(GroupData group, RoleData owner, int[]? effectIds, BuffData? buff, object? bullet)
    {
    }

    public void RemovePassiveImpact(GroupData group, RoleData owner)
    {
    }
}

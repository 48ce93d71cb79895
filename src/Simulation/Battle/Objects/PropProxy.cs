using CSCommon.GroupAdapter.Data;
using CSCommon.Prop.Data;
using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Prop;

public class PropProxy(GameFacade facade) : Proxy(facade, nameof(PropProxy))
{
    /// <summary>The props that lie on the map.</summary>
    public List<PropData> PropList { get; } = [];

    public void RoleDie(RoleData? attacker, RoleData role)
    {
    }

    /// <summary>Uses the prop in a shortcut slot of the troop.</summary>
    public void UseShortcut(CSCommon.Troops.Data.TroopData troop, int slotIndex)
    {
    }

    /// <summary>Uses the first prop of that usage from the troop's slots.</summary>
    public void UseShortcut(GroupData group, DropData.UsageEnum usage)
    {
    }

    public void KillTroop(GroupData attacker, GroupData target)
    {
    }

    public override void Clear()
    {
    }
}

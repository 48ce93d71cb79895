using CSCommon.GroupAdapter.Data;
using CSCommon.PassiveImpact.Data;
using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.PassiveImpact;

public class PassiveImpactProxy(GameFacade facade) : Proxy(facade, nameof(PassiveImpactProxy))
{
    public PassiveImpactManager Manager { get; } = new();

    public void TestTrigger(
        GroupData? group, RoleData? role, RoleData? target, PassiveImpactData.TriggerEnum trigger, int triggerId = 0)
    {
    }

    /// <summary>Adds the effects that fired to the list.</summary>
    /// <returns>Whether any did.</returns>
    public bool TestTrigger(
        GroupData? group, RoleData? role, RoleData? target, PassiveImpactData.TriggerEnum trigger, List<PassiveImpactData> result, int triggerId) => false;

    /// <summary>The attributes that the effects add to that kind of target.</summary>
    public Properties? FilterProperty(List<PassiveImpactData> impacts, PassiveImpactData.TargetEnum target) => null;

    /// <summary>The sum of the first numbers of all impacts of the kind.</summary>
    public fix FilterImpact(List<PassiveImpactData> impacts, PassiveImpactData.ImpactEnum kind, out fix[]? values)
    {
        values = null;
        return fix.Zero;
    }

    public override void Clear()
    {
    }
}

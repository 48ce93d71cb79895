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

    public override void Clear()
    {
    }
}

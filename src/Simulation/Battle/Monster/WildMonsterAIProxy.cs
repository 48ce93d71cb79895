using CSCommon.GroupAdapter.Data;
using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.WildMonsterAI;

public class WildMonsterAIProxy(GameFacade facade) : Proxy(facade, nameof(WildMonsterAIProxy))
{
    public void StartFight(RoleData role)
    {
    }

    public void StopFight(RoleData role)
    {
    }

    public void RemoveGroup(GroupData group)
    {
    }

    public override void Clear()
    {
    }
}

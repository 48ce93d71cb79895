using CSCommon.GroupAdapter.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.WildMonsterGroupAI;

public class WildMonsterGroupAIProxy(GameFacade facade) : Proxy(facade, nameof(WildMonsterGroupAIProxy))
{
    public void HitMonster(GroupData attacker, GroupData group)
    {
    }

    public override void Clear()
    {
    }
}

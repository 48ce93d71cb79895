using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.WildMonsterGroupAI;

public class WildMonsterGroupAIProxy(GameFacade facade) : Proxy(facade, nameof(WildMonsterGroupAIProxy))
{
    public override void Clear()
    {
    }
}

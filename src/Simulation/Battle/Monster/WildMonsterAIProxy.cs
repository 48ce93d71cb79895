using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.WildMonsterAI;

public class WildMonsterAIProxy(GameFacade facade) : Proxy(facade, nameof(WildMonsterAIProxy))
{
    public override void Clear()
    {
    }
}

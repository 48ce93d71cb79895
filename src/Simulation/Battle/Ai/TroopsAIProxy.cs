using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TroopsAI;

public class TroopsAIProxy(GameFacade facade) : Proxy(facade, nameof(TroopsAIProxy))
{
    public override void Clear()
    {
    }
}

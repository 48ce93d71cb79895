using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Rogue;

public class RogueProxy(GameFacade facade) : Proxy(facade, nameof(RogueProxy))
{
    public override void Clear()
    {
    }
}

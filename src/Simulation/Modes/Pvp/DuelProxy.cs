using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Duel;

public class DuelProxy(GameFacade facade) : Proxy(facade, nameof(DuelProxy))
{
    public override void Clear()
    {
    }
}

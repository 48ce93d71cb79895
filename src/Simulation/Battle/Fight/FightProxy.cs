using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Fight;

public class FightProxy(GameFacade facade) : Proxy(facade, nameof(FightProxy))
{
    public override void Clear()
    {
    }
}

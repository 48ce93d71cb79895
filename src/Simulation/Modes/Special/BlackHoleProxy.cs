using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.BlackHole;

public class BlackHoleProxy(GameFacade facade) : Proxy(facade, nameof(BlackHoleProxy))
{
    public override void Clear()
    {
    }
}

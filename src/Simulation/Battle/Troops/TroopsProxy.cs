using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Troops;

public class TroopsProxy(GameFacade facade) : Proxy(facade, nameof(TroopsProxy))
{
    public override void Clear()
    {
    }
}

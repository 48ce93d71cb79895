using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.NewPvp;

public class NewPvpProxy(GameFacade facade) : Proxy(facade, nameof(NewPvpProxy))
{
    public override void Clear()
    {
    }
}

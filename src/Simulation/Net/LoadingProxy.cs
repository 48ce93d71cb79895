using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Loading;

public class LoadingProxy(GameFacade facade) : Proxy(facade, nameof(LoadingProxy))
{
    public override void Clear()
    {
    }
}

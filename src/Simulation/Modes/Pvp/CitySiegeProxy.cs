using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.CitySiege;

public class CitySiegeProxy(GameFacade facade) : Proxy(facade, nameof(CitySiegeProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Ping;

public class PingProxy(GameFacade facade) : Proxy(facade, nameof(PingProxy))
{
    public override void Clear()
    {
    }
}

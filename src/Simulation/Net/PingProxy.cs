using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Ping;

public class PingProxy(GameFacade facade) : Proxy(facade, nameof(PingProxy))
{
    /// <summary>Asks the servers at once whether they are still there.</summary>
    public void AwakeFromBackground()
    {
    }

    public override void Clear()
    {
    }
}

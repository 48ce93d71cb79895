using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Ping;

public class PingProxy(GameFacade facade) : Proxy(facade, nameof(PingProxy))
{
    /// <summary>Asks the servers at once whether they are still there.</summary>
    public void AwakeFromBackground()
    {
    }

    /// <summary>Leaves the game server alone while the battle server is asked.</summary>
    public void StopPing()
    {
    }

    public override void Clear()
    {
    }
}

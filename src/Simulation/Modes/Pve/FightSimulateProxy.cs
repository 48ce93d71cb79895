/*
 * Keeps nothing between battles; its Clear is empty for that reason.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.FightSimulate;

public class FightSimulateProxy(GameFacade facade) : Proxy(facade, nameof(FightSimulateProxy))
{
    public override void Clear()
    {
    }
}

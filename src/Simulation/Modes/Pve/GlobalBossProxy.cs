/*
 * Has no state and no behaviour of its own, hence the empty Clear.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.GlobalBoss;

public class GlobalBossProxy(GameFacade facade) : Proxy(facade, nameof(GlobalBossProxy))
{
    public override void Clear()
    {
    }
}

/*
 * Does no work and holds no state, so Clear has nothing to reset.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Crusade;

public class CrusadeProxy(GameFacade facade) : Proxy(facade, nameof(CrusadeProxy))
{
    public override void Clear()
    {
    }
}

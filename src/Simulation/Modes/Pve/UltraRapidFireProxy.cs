/*
 * Holds nothing between battles, so its Clear stays empty.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.UltraRapidFire;

public class UltraRapidFireProxy(GameFacade facade) : Proxy(facade, nameof(UltraRapidFireProxy))
{
    public override void Clear()
    {
    }
}

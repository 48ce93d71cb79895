/*
 * Keeps no data of its own, so Clear is empty.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.DuelPlus;

public class DuelPlusProxy(GameFacade facade) : Proxy(facade, nameof(DuelPlusProxy))
{
    public override void Clear()
    {
    }
}

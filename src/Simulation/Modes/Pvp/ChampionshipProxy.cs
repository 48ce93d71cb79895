/*
 * Carries no state from battle to battle; Clear does nothing.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Championship;

public class ChampionshipProxy(GameFacade facade) : Proxy(facade, nameof(ChampionshipProxy))
{
    public override void Clear()
    {
    }
}

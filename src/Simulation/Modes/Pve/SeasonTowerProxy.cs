/*
 * Keeps no state, so Clear has nothing to reset.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SeasonTower;

public class SeasonTowerProxy(GameFacade facade) : Proxy(facade, nameof(SeasonTowerProxy))
{
    public override void Clear()
    {
    }
}

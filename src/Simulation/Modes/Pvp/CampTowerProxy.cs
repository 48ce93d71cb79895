/*
 * Stores nothing, so clearing it changes nothing.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.CampTower;

public class CampTowerProxy(GameFacade facade) : Proxy(facade, nameof(CampTowerProxy))
{
    public override void Clear()
    {
    }
}

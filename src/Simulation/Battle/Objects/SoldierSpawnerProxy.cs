using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SoldierSpawner;

public class SoldierSpawnerProxy(GameFacade facade) : Proxy(facade, nameof(SoldierSpawnerProxy))
{
    public override void Clear()
    {
    }
}

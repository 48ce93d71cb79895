using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDefence;

public class TowerDefenceProxy(GameFacade facade) : Proxy(facade, nameof(TowerDefenceProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Building;

public class BuildingProxy(GameFacade facade) : Proxy(facade, nameof(BuildingProxy))
{
    public override void Clear()
    {
    }
}

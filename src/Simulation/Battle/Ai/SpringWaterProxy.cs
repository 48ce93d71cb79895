using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SpringWater;

public class SpringWaterProxy(GameFacade facade) : Proxy(facade, nameof(SpringWaterProxy))
{
    public override void Clear()
    {
    }
}

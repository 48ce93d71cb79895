using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Map;

public class MapProxy(GameFacade facade) : Proxy(facade, nameof(MapProxy))
{
    public override void Clear()
    {
    }
}

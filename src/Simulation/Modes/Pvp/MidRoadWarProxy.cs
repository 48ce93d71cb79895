using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.MidRoadWar;

public class MidRoadWarProxy(GameFacade facade) : Proxy(facade, nameof(MidRoadWarProxy))
{
    public override void Clear()
    {
    }
}

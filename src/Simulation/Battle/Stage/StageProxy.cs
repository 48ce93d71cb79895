using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Stage;

public class StageProxy(GameFacade facade) : Proxy(facade, nameof(StageProxy))
{
    public override void Clear()
    {
    }
}

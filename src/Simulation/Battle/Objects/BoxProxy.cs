using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Box;

public class BoxProxy(GameFacade facade) : Proxy(facade, nameof(BoxProxy))
{
    public override void Clear()
    {
    }
}

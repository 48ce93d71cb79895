using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Prop;

public class PropProxy(GameFacade facade) : Proxy(facade, nameof(PropProxy))
{
    public override void Clear()
    {
    }
}

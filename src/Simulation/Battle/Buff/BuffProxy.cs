using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Buff;

public class BuffProxy(GameFacade facade) : Proxy(facade, nameof(BuffProxy))
{
    public override void Clear()
    {
    }
}

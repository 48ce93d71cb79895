using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SafeArea;

public class SafeAreaProxy(GameFacade facade) : Proxy(facade, nameof(SafeAreaProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SandTable;

public class SandTableProxy(GameFacade facade) : Proxy(facade, nameof(SandTableProxy))
{
    public override void Clear()
    {
    }
}

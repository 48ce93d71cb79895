using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ArenaTop;

public class ArenaTopProxy(GameFacade facade) : Proxy(facade, nameof(ArenaTopProxy))
{
    public override void Clear()
    {
    }
}

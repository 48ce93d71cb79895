using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SandTableFight;

public class SandTableFightProxy(GameFacade facade) : Proxy(facade, nameof(SandTableFightProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.PassiveImpact;

public class PassiveImpactProxy(GameFacade facade) : Proxy(facade, nameof(PassiveImpactProxy))
{
    public override void Clear()
    {
    }
}

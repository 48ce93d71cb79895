using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Effect;

public class EffectProxy(GameFacade facade) : Proxy(facade, nameof(EffectProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.WeeklyCycle;

public class WeeklyCycleProxy(GameFacade facade) : Proxy(facade, nameof(WeeklyCycleProxy))
{
    public override void Clear()
    {
    }
}

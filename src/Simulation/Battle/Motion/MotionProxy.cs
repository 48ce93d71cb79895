using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Motion;

public class MotionProxy(GameFacade facade) : Proxy(facade, nameof(MotionProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Sound;

public class SoundProxy(GameFacade facade) : Proxy(facade, nameof(SoundProxy))
{
    public override void Clear()
    {
    }
}

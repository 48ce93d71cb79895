using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Arena;

public class ArenaProxy(GameFacade facade) : Proxy(facade, nameof(ArenaProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SeasonArena;

public class SeasonArenaProxy(GameFacade facade) : Proxy(facade, nameof(SeasonArenaProxy))
{
    public override void Clear()
    {
    }
}

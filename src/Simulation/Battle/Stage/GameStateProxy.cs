using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.GameState;

public class GameStateProxy(GameFacade facade) : Proxy(facade, nameof(GameStateProxy))
{
    public override void Clear()
    {
    }
}

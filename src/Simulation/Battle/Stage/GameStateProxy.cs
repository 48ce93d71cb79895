using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.GameState;

public class GameStateProxy(GameFacade facade) : Proxy(facade, nameof(GameStateProxy))
{
    /// <summary>No battle is running.</summary>
    public bool IsFinished { get; internal set; } = true;

    public override void Clear()
    {
    }
}

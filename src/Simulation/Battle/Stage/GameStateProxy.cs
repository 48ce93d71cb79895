using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.GameState;

public class GameStateProxy(GameFacade facade) : Proxy(facade, nameof(GameStateProxy))
{
    /// <summary>No battle is running.</summary>
    public bool IsFinished { get; internal set; } = true;

    public GameStateManager Manager { get; } = new();

    // TODO stage
    public void GameStart(long elapsedTicks)
    {
        if (!IsFinished)
            return;
        IsFinished = false;
        if (LogicFrame.IsLocalMode)
            FakeServer.Start(Manager.Uin);
        Pause = false;
        LogicFrame.Start(0);
    }

    public override void Clear()
    {
        IsFinished = true;
        Pause = true;
    }
}

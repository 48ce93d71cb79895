using CSCommon.BlackHole.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.BlackHole;

public class BlackHoleProxy(GameFacade facade) : Proxy(facade, nameof(BlackHoleProxy))
{
    public BlackHoleManager Manager { get; } = new();
    public bool IsEnabled => false;

    public void SuckGold(BlackHoleData hole)
    {
    }

    public void StopMove(BlackHoleData hole)
    {
    }

    /// <summary>Applies everybody's input to the holes.</summary>
    public void HandleInput(Protocol.CsFrame frame)
    {
    }

    public override void Clear()
    {
    }
}

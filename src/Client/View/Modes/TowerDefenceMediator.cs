using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.TowerDefence;

public sealed class TowerDefenceMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(TowerDefenceMediator), layers)
{
    /// <summary>A wave is being fought.</summary>
    public bool IsFightRound => false;
}

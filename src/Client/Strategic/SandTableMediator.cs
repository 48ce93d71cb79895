using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.SandTable;

public sealed class SandTableMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(SandTableMediator), layers)
{
    /// <summary>Brings a building into the middle of the picture.</summary>
    public void Focus(int buildingId, bool tween)
    {
    }
}

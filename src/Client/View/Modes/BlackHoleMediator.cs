using ClientOnly.Groups;
using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.BlackHole;

public sealed class BlackHoleMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(BlackHoleMediator), layers)
{
    public void GroupAddedToStage(GroupView view)
    {
    }
}

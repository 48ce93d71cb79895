using ClientOnly.RoleModule;
using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.HUD;

public sealed class HUDMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(HUDMediator), layers)
{
    public void UpdateFollowerStar(Role role, int star)
    {
    }
}

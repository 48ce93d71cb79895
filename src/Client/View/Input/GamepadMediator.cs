using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Gamepad;

public sealed class GamepadMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(GamepadMediator), layers)
{
    /// <summary>Hides the stick, or shows it again.</summary>
    public void DisableJoystick(bool disable)
    {
    }
}

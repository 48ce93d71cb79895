using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Gamepad;

public sealed class GamepadMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(GamepadMediator), layers);

using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Movement;

public sealed class MotionMediator(GameFacade facade) : Mediator(facade, nameof(MotionMediator), []);

using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Prop;

public sealed class PropMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(PropMediator), layers);

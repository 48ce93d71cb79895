using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Box;

public sealed class BoxMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(BoxMediator), layers);

using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Arena;

public sealed class ArenaMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(ArenaMediator), layers);

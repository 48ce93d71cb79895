using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Fight;

public sealed class FightMediator(GameFacade facade) : Mediator(facade, nameof(FightMediator), []);

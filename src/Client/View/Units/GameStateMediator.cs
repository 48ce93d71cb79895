using Ombrel.Kernal;

namespace ClientOnly.GameState;

public sealed class GameStateMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers);

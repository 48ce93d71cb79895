using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Map;

public sealed class MapMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(MapMediator), layers);

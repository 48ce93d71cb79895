using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Building;

public sealed class BuildingMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(BuildingMediator), layers);

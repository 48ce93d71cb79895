using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.SoldierSpawner;

public sealed class SoldierSpawnerMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(SoldierSpawnerMediator), layers);

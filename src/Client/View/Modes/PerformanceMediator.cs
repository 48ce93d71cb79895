using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.TowerDefencePerformance;

public sealed class PerformanceMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(PerformanceMediator), layers);

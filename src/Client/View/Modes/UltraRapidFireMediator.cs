using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.UltraRapidFire;

public sealed class UltraRapidFireMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(UltraRapidFireMediator), layers);

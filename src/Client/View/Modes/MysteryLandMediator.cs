using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.MysteryLand;

public sealed class MysteryLandMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(MysteryLandMediator), layers);

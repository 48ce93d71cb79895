using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.SafeArea;

public sealed class SafeAreaMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(SafeAreaMediator), layers);

using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.SandTable;

public sealed class SandTableMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(SandTableMediator), layers);

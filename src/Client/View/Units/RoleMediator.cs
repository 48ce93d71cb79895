using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Role;

public sealed class RoleMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(RoleMediator), layers);

using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Groups;

public sealed class GroupsMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(GroupsMediator), layers);

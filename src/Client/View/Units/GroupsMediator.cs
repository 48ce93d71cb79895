using CSCommon.GroupAdapter.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Groups;

public sealed class GroupsMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(GroupsMediator), layers)
{
    /// <summary>The view of each group.</summary>
    public Dictionary<GroupData, object> Groups { get; } = [];
}

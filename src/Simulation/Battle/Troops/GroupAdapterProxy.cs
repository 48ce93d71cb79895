using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.GroupAdapter;

public class GroupAdapterProxy(GameFacade facade) : Proxy(facade, nameof(GroupAdapterProxy))
{
    public override void Clear()
    {
    }
}

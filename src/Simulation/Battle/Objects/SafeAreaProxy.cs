using CSCommon.GroupAdapter.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SafeArea;

public class SafeAreaProxy(GameFacade facade) : Proxy(facade, nameof(SafeAreaProxy))
{
    public void AddGroup(GroupData group)
    {
    }

    public void RemoveGroup(GroupData group)
    {
    }

    public override void Clear()
    {
    }
}

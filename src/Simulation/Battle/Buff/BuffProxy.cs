using CSCommon.GroupAdapter.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Buff;

public class BuffProxy(GameFacade facade) : Proxy(facade, nameof(BuffProxy))
{
    public void RemoveBuff(uint ownerId)
    {
    }

    public void RemoveBuff(GroupData group)
    {
    }

    public override void Clear()
    {
    }
}

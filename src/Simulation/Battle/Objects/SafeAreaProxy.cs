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

    /// <summary>A random point inside, or of the whole map without an area.</summary>
    public fix3 GetPointInSafeArea(fix edge) => RetrieveProxy<MapProxy>().GetPointInMap(edge);

    public override void Clear()
    {
    }
}

using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.PickUp;

public class PickUpProxy(GameFacade facade) : Proxy(facade, nameof(PickUpProxy))
{
    private readonly List<IPickUpAble> _queryList = [];

    /// <summary>What the troop could pick up in the area. The next question refills the list.</summary>
    public List<IPickUpAble> QueryPickUpAbles(TroopData troop, RectFix area)
    {
        _queryList.Clear();
        return _queryList;
    }

    public override void Clear()
    {
    }
}

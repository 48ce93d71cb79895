using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.PickUp;

public class PickUpProxy(GameFacade facade) : Proxy(facade, nameof(PickUpProxy))
{
    public override void Clear()
    {
    }
}

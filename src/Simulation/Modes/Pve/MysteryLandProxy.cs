using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.MysteryLand;

public class MysteryLandProxy(GameFacade facade) : Proxy(facade, nameof(MysteryLandProxy))
{
    public void ScaleBaseProperty(RoleData role)
    {
    }

    public override void Clear()
    {
    }
}

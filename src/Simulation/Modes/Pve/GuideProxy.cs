using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Guide;

public class GuideProxy(GameFacade facade) : Proxy(facade, nameof(GuideProxy))
{
    public void RoleDie(RoleData? attacker, RoleData role)
    {
    }

    public override void Clear()
    {
    }
}

using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Prop;

public class PropProxy(GameFacade facade) : Proxy(facade, nameof(PropProxy))
{
    public void RoleDie(RoleData? attacker, RoleData role)
    {
    }

    public override void Clear()
    {
    }
}

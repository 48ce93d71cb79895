using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Role;

public class RoleProxy(GameFacade facade) : Proxy(facade, nameof(RoleProxy))
{
    public override void Clear()
    {
    }
}

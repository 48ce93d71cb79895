using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanGuardian;

public class ClanGuardianProxy(GameFacade facade) : Proxy(facade, nameof(ClanGuardianProxy))
{
    public bool IsEnabled => false;

    public bool IsMainCity(RoleData role) => false;

    public override void Clear()
    {
    }
}

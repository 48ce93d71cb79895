/*
 * Takes notice of role deaths and recruited soldiers without acting on them; no state is kept, so
 * Clear is empty.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Guide;

public class GuideProxy(GameFacade facade) : Proxy(facade, nameof(GuideProxy))
{
    public void RoleDie(RoleData? attacker, RoleData role)
    {
    }

    public void RecruitSoldiers(CSCommon.Troops.Data.TroopData troop)
    {
    }

    public override void Clear()
    {
    }
}

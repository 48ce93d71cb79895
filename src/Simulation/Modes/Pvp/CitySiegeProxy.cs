/*
 * Takes notice of new roles, recruited soldiers and dead monsters without acting on it, so no
 * state builds up for Clear to remove.
 */
using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.CitySiege;

public class CitySiegeProxy(GameFacade facade) : Proxy(facade, nameof(CitySiegeProxy))
{
    public void RoleAddedToGroup(RoleData role)
    {
    }

    public void RecruitSoldier(TroopData troop)
    {
    }

    public void MonsterDie(MonsterData monster, RoleData? attacker)
    {
    }

    public override void Clear()
    {
    }
}

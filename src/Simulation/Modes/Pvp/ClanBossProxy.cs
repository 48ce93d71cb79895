/*
 * Gives a damage increase of zero and ignores monster deaths, so it keeps no state.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanBoss;

public class ClanBossProxy(GameFacade facade) : Proxy(facade, nameof(ClanBossProxy))
{
    public fix IncDamage => fix.Zero;

    public void MonsterDie(MonsterData monster, RoleData? attacker)
    {
    }

    public override void Clear()
    {
    }
}

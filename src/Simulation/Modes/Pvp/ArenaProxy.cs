/*
 * Accepts reports of hurt, damage, healing and deaths but records none of them, so callers can
 * report without any effect and Clear has nothing to undo.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Arena;

public class ArenaProxy(GameFacade facade) : Proxy(facade, nameof(ArenaProxy))
{
    public void TakeHurt(RoleData? attacker, RoleData target, int hurt)
    {
    }

    public void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
    }

    public void TakeHeal(RoleData? attacker, RoleData target, int heal)
    {
    }

    public void RoleDie(RoleData? attacker, RoleData target)
    {
    }

    public override void Clear()
    {
    }
}

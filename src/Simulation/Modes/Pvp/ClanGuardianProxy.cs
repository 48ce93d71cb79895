/*
 * Answers questions about a clan's defence with fixed values: it is not enabled, and there is no
 * main city and no monster group to fight. Reports of deaths and requests to pause or kill change
 * nothing.
 */
using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanGuardian;

public class ClanGuardianProxy(GameFacade facade) : Proxy(facade, nameof(ClanGuardianProxy))
{
    public bool IsEnabled => false;

    /// <summary>The monster group that a troop should fight.</summary>
    public GroupData? FindNearestMonster(TroopData troop) => null;

    /// <summary>
    /// False for every role, in line with MainCity being null.
    /// </summary>
    public bool IsMainCity(RoleData role) => false;

    public void MonsterDie(MonsterData monster, RoleData? attacker)
    {
    }

    public void MonsterGroupDie(RoleData? attacker, GroupData group)
    {
    }

    /// <summary>The city that is guarded.</summary>
    public GroupData? MainCity => null;

    /// <summary>Holds the waves.</summary>
    public void PauseTime(fix seconds)
    {
    }

    public void KillAllMonster(GroupData attacker)
    {
    }

    public override void Clear()
    {
    }
}

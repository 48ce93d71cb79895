/*
 * A proxy known by its class name whose methods for troops, soldiers and heroes have empty bodies,
 * as has Clear, so calling them changes no state.
 */
using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.PassiveSkill;

public class PassiveSkillProxy(GameFacade facade) : Proxy(facade, nameof(PassiveSkillProxy))
{
    public void AddPassiveProperties(TroopData troop, SoldierData soldier)
    {
    }

    public void AddSoldier(SoldierData soldier)
    {
    }

    public void RemoveSoldier(SoldierData soldier)
    {
    }

    public void RemoveHero(HeroData hero)
    {
    }

    public void RemoveTroop(TroopData troop)
    {
    }

    public override void Clear()
    {
    }
}

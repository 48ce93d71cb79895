using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDefenceAI;

public class TowerDefenceAIProxy(GameFacade facade) : Proxy(facade, nameof(TowerDefenceAIProxy))
{
    public void AddSoldierAI(SoldierData soldier, RoleData summoner, fix guardRadius)
    {
    }

    public void RemoveHeroAI(HeroData hero)
    {
    }

    public void RemoveRoleAI(RoleData role)
    {
    }

    /// <summary>The unit's AI rests for some seconds.</summary>
    public void AIWaitForSecond(CSCommon.Role.Data.RoleData role, fix seconds)
    {
    }

    public override void Clear()
    {
    }
}

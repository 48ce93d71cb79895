using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SoldierSpawner;

public class SoldierSpawnerProxy(GameFacade facade) : Proxy(facade, nameof(SoldierSpawnerProxy))
{
    public bool IsWaitingSpawn(SoldierData soldier) => false;

    public void TroopDie(TroopData troop)
    {
    }

    public override void Clear()
    {
    }
}

using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SoldierSpawner;

public class SoldierSpawnerProxy(GameFacade facade) : Proxy(facade, nameof(SoldierSpawnerProxy))
{
    public fix3 GetRandomSpawnPoint(fix3 center, fix radius) => center;

    public SoldierData? SpawnSoldier(TroopData troop, fix3 position, int effectId) => null;

    public bool IsWaitingSpawn(SoldierData soldier) => false;

    public void TroopDie(TroopData troop)
    {
    }

    public override void Clear()
    {
    }
}

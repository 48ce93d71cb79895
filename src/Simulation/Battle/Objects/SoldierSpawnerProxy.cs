using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SoldierSpawner;

public class SoldierSpawnerProxy(GameFacade facade) : Proxy(facade, nameof(SoldierSpawnerProxy))
{
    public void UpdateMapSize(fix2 mapSize)
    {
    }

    /// <summary>The timeline by which soldiers appear; 0 for none.</summary>
    public void SetSpawner(int id)
    {
    }

    /// <summary>Puts a free soldier on the field.</summary>
    public void SpawnSoldier(fix x, fix z, fix rotation)
    {
    }

    /// <summary>Twice as many soldiers for everybody.</summary>
    public void DoubleSoldier()
    {
    }

    public fix3 GetRandomSpawnPoint(fix3 center, fix radius) => center;

    public SoldierData? SpawnSoldier(TroopData troop, fix3 position, int effectId) => null;

    public void SpawnSoldier(TroopData troop, int count, int effectId)
    {
    }

    /// <summary>Lets the troop have neutral soldiers, at most so many.</summary>
    /// <returns>How many it got.</returns>
    public int SuckSoldier(TroopData troop, int maxCount) => 0;

    public bool IsWaitingSpawn(SoldierData soldier) => false;

    public void TroopDie(TroopData troop)
    {
    }

    /// <summary>Puts the soldiers of a defeated troop on the field for the winner.</summary>
    public void SpawnDefeatedSoldier(TroopData attacker, TroopData target)
    {
    }

    public void SpawnSoldierWithLaunchEffect(TroopData? troop, fix3 launchPoint, int count)
    {
    }

    /// <summary>Soldiers that the player's troop has picked up in this battle.</summary>
    public int PickupSoldiers => 0;

    public override void Clear()
    {
    }
}

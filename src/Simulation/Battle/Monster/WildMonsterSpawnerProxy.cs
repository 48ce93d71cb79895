using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.WildMonsterSpawner;

public class WildMonsterSpawnerProxy(GameFacade facade) : Proxy(facade, nameof(WildMonsterSpawnerProxy))
{
    public void AddMonsterGroup(int[]? groupIds)
    {
    }

    public void TroopDie(TroopData troop)
    {
    }

    public void KillTroop(TroopData killer)
    {
    }

    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.WildMonsterSpawner;

public class WildMonsterSpawnerProxy(GameFacade facade) : Proxy(facade, nameof(WildMonsterSpawnerProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.WildMonster;

public class WildMonsterProxy(GameFacade facade) : Proxy(facade, nameof(WildMonsterProxy))
{
    public override void Clear()
    {
    }
}

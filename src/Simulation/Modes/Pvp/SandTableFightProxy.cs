using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SandTableFight;

public class SandTableFightProxy(GameFacade facade) : Proxy(facade, nameof(SandTableFightProxy))
{
    public void HeroDie(HeroData hero)
    {
    }

    public override void Clear()
    {
    }
}

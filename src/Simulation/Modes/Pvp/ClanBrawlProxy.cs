using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanBrawl;

public class ClanBrawlProxy(GameFacade facade) : Proxy(facade, nameof(ClanBrawlProxy))
{
    public void HeroDie(HeroData hero)
    {
    }

    public override void Clear()
    {
    }
}

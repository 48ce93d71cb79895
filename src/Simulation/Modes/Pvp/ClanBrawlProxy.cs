using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanBrawl;

public class ClanBrawlProxy(GameFacade facade) : Proxy(facade, nameof(ClanBrawlProxy))
{
    public void HeroDie(HeroData hero)
    {
    }

    /// <summary>Soldiers that come back to a hero between the fights of a brawl.</summary>
    public int RecoverySoldiers(CSCommon.Role.Data.HeroData hero, int count) => count;

    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanBrawl;

public class ClanBrawlProxy(GameFacade facade) : Proxy(facade, nameof(ClanBrawlProxy))
{
    public override void Clear()
    {
    }
}

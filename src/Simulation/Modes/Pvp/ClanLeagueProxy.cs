using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanLeague;

public class ClanLeagueProxy(GameFacade facade) : Proxy(facade, nameof(ClanLeagueProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.GuildLeague;

public class GuildLeagueProxy(GameFacade facade) : Proxy(facade, nameof(GuildLeagueProxy))
{
    public override void Clear()
    {
    }
}

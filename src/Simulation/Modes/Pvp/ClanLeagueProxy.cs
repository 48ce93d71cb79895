/*
 * Hands anger back unscaled, leaves a role's base properties alone and stores nothing.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanLeague;

public class ClanLeagueProxy(GameFacade facade) : Proxy(facade, nameof(ClanLeagueProxy))
{
    public void ScaleBaseProperty(RoleData role)
    {
    }

    public fix ScaleAnger(HeroData hero, fix anger) => anger;

    public override void Clear()
    {
    }
}

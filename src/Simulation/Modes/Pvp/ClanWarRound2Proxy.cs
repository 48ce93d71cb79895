using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanWarRound2;

public class ClanWarRound2Proxy(GameFacade facade) : Proxy(facade, nameof(ClanWarRound2Proxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanWarRound1;

public class ClanWarRound1Proxy(GameFacade facade) : Proxy(facade, nameof(ClanWarRound1Proxy))
{
    public bool IsCrossServer => false;

    public override void Clear()
    {
    }
}

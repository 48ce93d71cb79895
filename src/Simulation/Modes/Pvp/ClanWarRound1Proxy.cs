using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ClanWarRound1;

public class ClanWarRound1Proxy(GameFacade facade) : Proxy(facade, nameof(ClanWarRound1Proxy))
{
    public bool IsCrossServer => false;

    /// <summary>The mode runs the current battle.</summary>
    public bool IsEnabled => false;

    /// <summary>The share of players that are out.</summary>
    public fix NormalizedTime => fix.Zero;

    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SeasonArena;

public class SeasonArenaProxy(GameFacade facade) : Proxy(facade, nameof(SeasonArenaProxy))
{
    public bool IsEnabled => false;

    /// <summary>Ends the battle as lost; a replay is just left.</summary>
    public void GiveUp()
    {
    }

    public override void Clear()
    {
    }
}

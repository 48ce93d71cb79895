using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Campaign;

public class CampaignProxy(GameFacade facade) : Proxy(facade, nameof(CampaignProxy))
{
    public bool IsEnabled => false;

    /// <summary>Seconds that the current wave may last.</summary>
    public fix WaveTime => fix.Zero;

    /// <summary>Sends a troop of the player into the prepared fight.</summary>
    public void GoFight(uint troopId)
    {
    }

    public override void Clear()
    {
    }
}

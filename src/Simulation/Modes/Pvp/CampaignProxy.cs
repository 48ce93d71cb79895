using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Campaign;

public class CampaignProxy(GameFacade facade) : Proxy(facade, nameof(CampaignProxy))
{
    public enum WaveResultEnum { Lose = 1, Win = 2, TimeOut = 3 }

    public bool IsEnabled => false;

    /// <summary>Seconds that the current wave may last.</summary>
    public fix WaveTime => fix.Zero;

    /// <summary>Sends a troop of the player into the prepared fight.</summary>
    public void GoFight(uint troopId)
    {
    }

    /// <summary>Ends the battle as lost; a replay is just left.</summary>
    public void GiveUp()
    {
    }

    /// <summary>What a participant's troops have done so far.</summary>
    public object? GetCampaignPlayerInfo(uint troopId) => null;

    public override void Clear()
    {
    }
}

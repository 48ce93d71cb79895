using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Campaign;

public class CampaignProxy(GameFacade facade) : Proxy(facade, nameof(CampaignProxy))
{
    public bool IsEnabled => false;

    /// <summary>Seconds that the current wave may last.</summary>
    public fix WaveTime => fix.Zero;

    public override void Clear()
    {
    }
}

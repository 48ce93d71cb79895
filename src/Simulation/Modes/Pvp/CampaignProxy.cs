using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Campaign;

public class CampaignProxy(GameFacade facade) : Proxy(facade, nameof(CampaignProxy))
{
    public bool IsEnabled => false;

    public override void Clear()
    {
    }
}

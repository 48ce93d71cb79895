using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Reward;

public class RewardProxy(GameFacade facade) : Proxy(facade, nameof(RewardProxy))
{
    public override void Clear()
    {
    }
}

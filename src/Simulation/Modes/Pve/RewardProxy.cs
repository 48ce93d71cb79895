using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Reward;

public class RewardProxy(GameFacade facade) : Proxy(facade, nameof(RewardProxy))
{
    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public bool IsHintMonster(int serialNumber) => false;

    public override void Clear()
    {
    }
}

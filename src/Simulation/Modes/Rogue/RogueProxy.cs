using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Rogue;

public class RogueProxy(GameFacade facade) : Proxy(facade, nameof(RogueProxy))
{
    public void AddAbility(int defId, int daysLearnt, bool setAddTargetFilterToLord, HeroData? heroData)
    {
    }

    public override void Clear()
    {
    }
}

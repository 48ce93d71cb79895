using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDefenceAI;

public class TowerDefenceAIProxy(GameFacade facade) : Proxy(facade, nameof(TowerDefenceAIProxy))
{
    public override void Clear()
    {
    }
}

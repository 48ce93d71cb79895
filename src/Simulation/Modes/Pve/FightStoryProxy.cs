using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.FightStory;

public class FightStoryProxy(GameFacade facade) : Proxy(facade, nameof(FightStoryProxy))
{
    public override void Clear()
    {
    }
}

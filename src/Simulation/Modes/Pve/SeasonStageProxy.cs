using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SeasonStage;

public class SeasonStageProxy(GameFacade facade) : Proxy(facade, nameof(SeasonStageProxy))
{
    public override void Clear()
    {
    }
}

using CSCommon.Motion;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Effect;

public class EffectProxy(GameFacade facade) : Proxy(facade, nameof(EffectProxy))
{
    public void AddEffect(IMovable? owner, int[]? effectIds, fix3 point)
    {
    }

    public void AddEffect(IMovable? owner, int effectId)
    {
    }

    public override void Clear()
    {
    }
}

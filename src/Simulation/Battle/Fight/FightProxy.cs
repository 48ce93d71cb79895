using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Fight;

public class FightProxy(GameFacade facade) : Proxy(facade, nameof(FightProxy))
{
    public FightCalculator Calculator { get; } = new();

    public void StopFight(RoleData role)
    {
    }

    public override void Clear()
    {
    }
}

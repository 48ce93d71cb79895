/*
 * Has no battle state, which leaves Clear empty.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ArenaTop;

public class ArenaMineProxy(GameFacade facade) : Proxy(facade, nameof(ArenaMineProxy))
{
    public override void Clear()
    {
    }
}

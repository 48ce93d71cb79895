/*
 * Passes its class name to the base proxy; Clear does nothing.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.UnitsAI;

public class UnitsAIProxy(GameFacade facade) : Proxy(facade, nameof(UnitsAIProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Loading;

public class LoadingProxy(GameFacade facade) : Proxy(facade, nameof(LoadingProxy))
{
    /// <summary>Counts the battle server as heard from just now.</summary>
    public void ResetPing()
    {
    }

    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Loading;

public class LoadingProxy(GameFacade facade) : Proxy(facade, nameof(LoadingProxy))
{
    /// <summary>Counts the battle server as heard from just now.</summary>
    public void ResetPing()
    {
    }

    /// <summary>Connects to the battle server that the response names.</summary>
    public void MsgPWorldEnterRes(Protocol.CsPworldEnterRes message)
    {
    }

    public override void Clear()
    {
    }
}

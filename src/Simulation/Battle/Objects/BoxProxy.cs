using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Box;

public class BoxProxy(GameFacade facade) : Proxy(facade, nameof(BoxProxy))
{
    /// <summary>The timeline by which boxes appear; 0 for none.</summary>
    public void SetSpawner(int id)
    {
    }

    public override void Clear()
    {
    }
}

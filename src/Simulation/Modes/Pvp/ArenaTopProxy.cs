using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.ArenaTop;

public class ArenaTopProxy(GameFacade facade) : Proxy(facade, nameof(ArenaTopProxy))
{
    public bool IsEnabled => false;

    /// <summary>Ends the battle as lost; a replay is just left.</summary>
    public void GiveUp()
    {
    }

    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SandTable;

public class SandTableProxy(GameFacade facade) : Proxy(facade, nameof(SandTableProxy))
{
    public bool IsEnabled => false;

    public void ExitStage()
    {
    }

    public void EnterStage()
    {
    }

    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Gamepad;

public class GamepadProxy(GameFacade facade) : Proxy(facade, nameof(GamepadProxy))
{
    // TODO stage
    public void SendInputReq()
    {
    }

    public override void Clear()
    {
    }
}

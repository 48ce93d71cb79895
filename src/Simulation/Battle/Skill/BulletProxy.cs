using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Bullet;

public class BulletProxy(GameFacade facade) : Proxy(facade, nameof(BulletProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.GoldDungeon;

public class GoldDungeonProxy(GameFacade facade) : Proxy(facade, nameof(GoldDungeonProxy))
{
    public override void Clear()
    {
    }
}

using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDungeon;

public class TowerDungeonProxy(GameFacade facade) : Proxy(facade, nameof(TowerDungeonProxy))
{
    public override void Clear()
    {
    }
}

/*
 * Answers that no tower dungeon is running and has nothing to clear.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDungeon;

public class TowerDungeonProxy(GameFacade facade) : Proxy(facade, nameof(TowerDungeonProxy))
{
    public bool IsEnabled => false;

    public override void Clear()
    {
    }
}

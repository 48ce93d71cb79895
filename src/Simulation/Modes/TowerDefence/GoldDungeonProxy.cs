using Ombrel.Kernal;

namespace CSCommon.GoldDungeon;

public class GoldDungeonProxy(GameFacade facade) : TowerDefenceProxy(facade, nameof(GoldDungeonProxy))
{
    public override void Clear()
    {
    }
}

using Ombrel.Kernal;

namespace CSCommon.NewPvp;

public class NewPvpProxy(GameFacade facade) : TowerDefenceProxy(facade, nameof(NewPvpProxy))
{
    public bool IsPointAtShop(fix3 position) => false;

    public void AddPvpMonsterGroup(int monsterGroupId)
    {
    }

    public override void Clear()
    {
    }
}

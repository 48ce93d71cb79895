using Ombrel.Kernal;

namespace CSCommon.NewPvp;

public class NewPvpProxy(GameFacade facade) : TowerDefenceProxy(facade, nameof(NewPvpProxy))
{
    public override void Clear()
    {
    }
}

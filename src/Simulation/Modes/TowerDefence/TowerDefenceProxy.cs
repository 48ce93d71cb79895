using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDefence;

public class TowerDefenceProxy(GameFacade facade) : Proxy(facade, nameof(TowerDefenceProxy))
{
    /// <summary>Hero skills are cast without the player.</summary>
    public bool IsAutoSkill => false;

    public override void Clear()
    {
    }
}

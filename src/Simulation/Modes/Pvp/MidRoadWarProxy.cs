using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.MidRoadWar;

public class MidRoadWarProxy(GameFacade facade) : Proxy(facade, nameof(MidRoadWarProxy))
{
    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public bool IsHintMonster(int serialNumber) => false;

    public bool IsCrystal(GroupData group) => false;

    public void MonsterDie(MonsterData monster, RoleData? attacker)
    {
    }

    public bool IsEnabled => false;

    public override void Clear()
    {
    }
}

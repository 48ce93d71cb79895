using CSCommon.Role.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.EquipmentDungeon;

public class EquipmentDungeonProxy(GameFacade facade) : Proxy(facade, nameof(EquipmentDungeonProxy))
{
    public void RoleAddedToGroup(RoleData role)
    {
    }

    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public bool IsGuideMonster(int serialNumber) => false;

    public bool IsEnabled => false;

    public void AddMonster(MonsterData monster)
    {
    }

    public void MonsterDie(RoleData? attacker, RoleData monster)
    {
    }

    /// <summary>All monster groups of a sub-group are dead, and no more of them come.</summary>
    public void SubGroupDie(int subGroup)
    {
    }

    public override void Clear()
    {
    }
}

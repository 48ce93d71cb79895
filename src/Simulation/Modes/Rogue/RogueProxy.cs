using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Rogue;

public class RogueProxy(GameFacade facade) : Proxy(facade, nameof(RogueProxy))
{
    public void AddAbility(int defId, int daysLearnt, bool setAddTargetFilterToLord, HeroData? heroData)
    {
    }

    /// <summary>Marks the units that an ability would reach.</summary>
    public void SetAbilityTargetPreview(RogueAbilityDef definition, bool enable)
    {
    }

    public void OnDropProp(GroupData attacker, GroupData? target, CSCommon.Prop.Data.PropData prop)
    {
    }

    public bool CanBuildTower(CSCommon.Building.Category.BuildingSlot slot, GroupData group) => true;

    public void OnEnterSlotMachine(GroupData group, CSCommon.Building.Category.BuildingBase building)
    {
    }

    public override void Clear()
    {
    }
}

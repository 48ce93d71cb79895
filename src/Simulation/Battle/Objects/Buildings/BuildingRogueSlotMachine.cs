using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Tells when the player's own troop comes by day.</summary>
public class BuildingRogueSlotMachine : BuildingBase
{
    private StageProxy _stageProxy = null!;
    private RogueProxy _rogueProxy = null!;

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        OwnerId = proxy.GameState.Manager.Uin;
        _stageProxy = proxy.RetrieveProxy<StageProxy>();
        _rogueProxy = proxy.RetrieveProxy<RogueProxy>();
    }

    protected override void GroupEnter(GroupData group)
    {
        if (group is not TroopData || _stageProxy.IsNight)
            return;
        base.GroupEnter(group);
        if (group.Id == OwnerId)
            _rogueProxy.OnEnterSlotMachine(group, this);
    }
}

using System.Numerics;
using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>
/// A place where players put up a hero's troop or a tower. It knows who stands there, and offers the choice to the own
/// troop when it comes by day.
/// </summary>
public class BuildingSlot : BuildingBase
{
    private BuildingProxy _buildingProxy = null!;
    private StageProxy _stageProxy = null!;
    private RogueProxy _rogueProxy = null!;
    private TowerDefenceProxy _towerDefenceProxy = null!;

    /// <summary>What the view shows.</summary>
    public enum SlotStateEnum
    {
        Hide = 0,
        Normal = 1,
        Gray = 2,
    }

    /// <summary>For the scripts: where the unit of a slot is seen.</summary>
    /// <param name="RolePos">In the world.</param>
    /// <param name="Position">Of the unit's bar, from 0 to 1 across the screen.</param>
    public sealed record SlotData(uint TriggerId, int SlotId, Vector3 RolePos, Vector3 Position);

    /// <summary>The place on the map.</summary>
    public InteractUnitData InteractUnitData { get; set; }

    public int SlotId => InteractUnitData.slotId;

    /// <summary>The player whose unit stands here; 0 for nobody.</summary>
    public uint OccupyPlayerUin { get; private set; }

    /// <summary>The troop or unit that stands here; 0 for nobody.</summary>
    public uint OccupyUnitId { get; private set; }

    /// <summary>The unit whose death frees the slot.</summary>
    public uint TriggerId { get; private set; }

    /// <summary>What was built.</summary>
    public int ItemId { get; private set; }

    public int Level { get; private set; }

    public InteractType InteractType { get; private set; }

    public bool IsOccupied => OccupyUnitId != 0;

    public bool CanEnable => !IsOccupied && IsBuildingTime && CheckParentSlot();

    private bool IsBuildingTime => _stageProxy.IsPVPTowerDefence && !_stageProxy.IsNight;

    /// <summary>Somebody else than the local player stands here. The main building is everybody's.</summary>
    private bool IsOthers => IsOccupied && InteractType != InteractType.MainBuild && OccupyPlayerUin != _buildingProxy.GameState.Manager.Uin;

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _buildingProxy = proxy;
        _stageProxy = proxy.RetrieveProxy<StageProxy>();
        _rogueProxy = proxy.RetrieveProxy<RogueProxy>();
        _towerDefenceProxy = _stageProxy.TowerDefenceProxy;
    }

    public override void Clear()
    {
        base.Clear();
        OccupyPlayerUin = 0;
        OccupyUnitId = 0;
        TriggerId = 0;
    }

    protected override List<GroupData>? CheckQueryGroups() => GroupAdapter.SlotQueryGroups(Position, Data.InnerRadius);

    protected override bool PrepareGroupEnter(GroupData group) => CanBuild(group);

    private bool CanBuild(GroupData group) =>
        IsBuildingTime && CheckParentSlot() && group is TroopData && _rogueProxy.CanBuildTower(this, group);

    /// <summary>Some slots open when another one is taken.</summary>
    private bool CheckParentSlot() =>
        InteractUnitData.parentSlotId == 0
        || _buildingProxy.GetBuildingSlotBySlotId(InteractUnitData.parentSlotId) is { IsOccupied: true };

    public SlotStateEnum GetSlotState() => IsOccupied || !CheckParentSlot() ? SlotStateEnum.Hide : SlotStateEnum.Normal;

    public bool CanUpgrade() =>
        IsOccupied && ItemId != 0 && _towerDefenceProxy.Manager.GetTowerDefenceLevelDef(ItemId, Level + 1) != null;

    public void SetOccupyId(uint playerUin, uint unitId, int itemId, int level, InteractType interactType)
    {
        OccupyPlayerUin = playerUin;
        OccupyUnitId = unitId;
        ItemId = itemId;
        Level = level;
        InteractType = interactType;
        // Closes the choice of the own troop that stands here.
        if (IsOccupied && !IsOthers)
            AllGroupsExit();
    }

    public void SetTriggerSlot(uint unitId)
    {
        _buildingProxy.SetSlotTrigger(unitId, this);
        TriggerId = unitId;
    }

    /// <summary>Who stands here is offered the choice anew.</summary>
    public void ClearOccupy()
    {
        AllGroupsExit();
        OccupyPlayerUin = 0;
        OccupyUnitId = 0;
        ItemId = 0;
        Level = 0;
        InteractType = InteractType.None;
    }

    protected override void GroupEnter(GroupData group)
    {
        base.GroupEnter(group);
        if (!group.IsMine || IsOthers)
            return;
        if (!IsOccupied)
        {
            HostLuaBridge.SetCardSelectUIActive(group.Id, SlotId, true, false);
            TellSelection(true);
        }
        else if (CanUpgrade())
        {
            HostLuaBridge.SetCardSelectUIActive(group.Id, SlotId, true, true);
        }
    }

    protected override void GroupExit(GroupData group)
    {
        base.GroupExit(group);
        if (!group.IsMine || IsOthers)
            return;
        HostLuaBridge.SetCardSelectUIActive(group.Id, SlotId, false, IsOccupied);
        if (!IsOccupied)
            TellSelection(false);
    }

    private void TellSelection(bool active)
    {
        MEventType.EventCommonDataParam1.SlotId = SlotId;
        MEventType.EventCommonDataParam1.Active = active;
        _towerDefenceProxy.DispatchEvent(MEventType.UpdateSlotSelect, MEventType.EventCommonDataParam1);
    }
}

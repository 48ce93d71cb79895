namespace CSCommon.Building.Data;

/// <summary>A place to build on.</summary>
public class BuildingSlot
{
    public int Id { get; set; }
    public fix3 Position { get; set; }
    public int SlotId { get; set; }

    /// <summary>Whose unit stands here; 0 for nobody's.</summary>
    public uint OccupyPlayerUin { get; set; }

    /// <summary>The troop or unit that stands here; 0 for nobody.</summary>
    public uint OccupyUnitId { get; set; }

    /// <summary>The unit that marks the slot on the map.</summary>
    public uint TriggerId { get; set; }

    /// <summary>What kind of unit stands here.</summary>
    public InteractType InteractType { get; set; }

    public void SetOccupyId(uint playerUin, uint unitId, int checkId, int level, InteractType interactType)
    {
    }

    public void SetTriggerSlot(uint unitId)
    {
    }
}

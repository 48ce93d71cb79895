namespace CSCommon.Building.Data;

/// <summary>A place to build on.</summary>
public class BuildingSlot
{
    public int Id { get; set; }
    public fix3 Position { get; set; }

    public void SetOccupyId(uint playerUin, uint unitId, int checkId, int level, InteractType interactType)
    {
    }
}

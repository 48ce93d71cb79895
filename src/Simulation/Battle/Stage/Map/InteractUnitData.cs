namespace CSCommon.Map;

/// <summary>A place of a map where something can be built or used.</summary>
public struct InteractUnitData
{
    public ObstacleData obstacleData;
    public int slotId;
    public int parentSlotId;
    public int buildGroupId;

    public InteractUnitData(string[] config)
    {
        // TODO maps
    }
}

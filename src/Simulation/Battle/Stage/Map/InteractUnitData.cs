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
        StringUtils.Parse(config[0], out obstacleData.WorldPosition.x);
        StringUtils.Parse(config[1], out obstacleData.WorldPosition.y);
        StringUtils.Parse(config[2], out slotId);
        StringUtils.Parse(config[3], out parentSlotId);
        StringUtils.Parse(config[4], out buildGroupId);
    }
}

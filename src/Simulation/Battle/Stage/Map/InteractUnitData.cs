namespace CSCommon.Map;

/// <summary>A place of a map where something can be built or used.</summary>
public struct InteractUnitData
{
    public ObstacleData obstacleData;
    public int slotId;
    public int parentSlotId;
    public int buildGroupId;

    public InteractUnitData(RowCells row)
    {
        obstacleData.WorldPosition.x = row.Fix(0);
        obstacleData.WorldPosition.y = row.Fix(1);
        slotId = row.Int(2);
        parentSlotId = row.Int(3);
        buildGroupId = row.Int(4);
    }
}

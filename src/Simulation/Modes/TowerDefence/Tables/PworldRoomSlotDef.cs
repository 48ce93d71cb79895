namespace CSCommon.TowerDefence.Data;

/// <summary>A build slot of a shared room.</summary>
public sealed class PworldRoomSlotDef(RowCells cells)
{
    public const int Columns = 4;

    public int ID { get; } = cells.Int(0);
    public int ChapterId { get; } = cells.Int(1);
    public int SlotId { get; } = cells.Int(2);
    public int BuildType { get; } = cells.Int(3);
}

namespace CSCommon.NewPvp.Data;

public class NewPvpManager
{
    private readonly DesignTable<RoomTypeDayDef> _roomTypeDayDef = new("RoomTypeDayDef", RoomTypeDayDef.Columns, cells => new(cells));

    /// <summary>None for 0, which stands for no day.</summary>
    public RoomTypeDayDef? GetRoomTypeDayDef(int id) => id == 0 ? null : _roomTypeDayDef.Find(id, "找不到RoomTypeDayDef数据， id: ");
}

namespace CSCommon.ClanGuardian.Data;

/// <summary>The ways on which the monsters walk to the main city.</summary>
public sealed class ClanGuardianWayPointData
{
    public const int WayCount = 3;
    public const int Columns = 1 + WayCount;

    public ClanGuardianWayPointData(RowCells cells)
    {
        Id = cells.Int(0);
        for (int way = 0; way < WayCount; way++)
        {
            if (cells.Text(1 + way).Length > 0)
                WayPoints.Add(way, cells.Points(1 + way) ?? []);
        }
    }

    public int Id { get; }

    /// <summary>The points of each way, from its start.</summary>
    public SortedList<int, fix3[]> WayPoints { get; } = [];
}

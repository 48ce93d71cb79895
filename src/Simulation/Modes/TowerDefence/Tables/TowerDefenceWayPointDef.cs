namespace CSCommon.TowerDefence.Data;

/// <summary>The ways of a round, on which monsters walk to the main city.</summary>
public sealed class TowerDefenceWayPointDef
{
    public const int Columns = 1 + 3 * WayCount;
    public const int WayCount = 5;

    public TowerDefenceWayPointDef(RowCells cells)
    {
        Id = cells.Int(0);
        for (int way = 0; way < WayCount; way++)
        {
            if (cells.Text(1 + way).Length > 0)
                WayPoints.Add(way, cells.Points(1 + way) ?? []);
            WayPointOffsets.Add(way, cells.Fix(1 + WayCount + way));
            WayPointTypes.Add(way, cells.Int(1 + 2 * WayCount + way));
        }
    }

    public int Id { get; }

    /// <summary>The points of each way, from its start.</summary>
    public SortedList<int, fix3[]> WayPoints { get; } = [];

    /// <summary>How far groups spread to either side of a way.</summary>
    public SortedList<int, fix> WayPointOffsets { get; } = [];

    /// <summary>How the view marks the start of a way.</summary>
    public SortedList<int, int> WayPointTypes { get; } = [];
}

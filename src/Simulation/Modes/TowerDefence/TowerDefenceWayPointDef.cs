namespace CSCommon.TowerDefence.Data;

/// <summary>The ways on which monsters come.</summary>
public class TowerDefenceWayPointDef
{
    /// <summary>The points of each way, from its start.</summary>
    public Dictionary<int, fix3[]> WayPoints { get; } = [];
}
